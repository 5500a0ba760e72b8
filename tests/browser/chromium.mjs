// Opens the installed Chromium. Errors in its pages and their consoles are collected as faults.
import { execFileSync } from 'node:child_process';
import { chromium } from 'playwright-core';

export const otherHost = 'game.test';  // another name of this computer

export async function open(options = {}) {
  const context = await chromium.launchPersistentContext(options.profile ?? '', {
    executablePath: execFileSync('which', ['chromium'], { encoding: 'utf8' }).trim(),
    hasTouch: true,
    viewport: { width: 320, height: 180 },  // small, since there is no graphics card
    args: ['--mute-audio', '--use-gl=angle', '--use-angle=gl-egl', '--ignore-gpu-blocklist',
      `--host-resolver-rules=MAP ${otherHost} 127.0.0.1`],
    ...options,
  });
  const faults = [];
  context.on('weberror', fault => faults.push(String(fault.error()?.stack ?? fault.error())));
  context.on('console', said => said.type() === 'error' && faults.push(said.text()));
  return { context, faults };
}
