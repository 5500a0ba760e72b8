// Dyes a hunter's clothes in the first or second dye if `custom.z` is -1 or -2. Clothes are all pixels that have the
// hue of the hunter's class, `more.z`, and don't glow. Needs canvas.glsl.
vec3 in_their_dye(vec3 tinted, float shines) {
    // The colours of dyed cloth, from folds to lit edges.
    const vec3 burgundy[3] = vec3[](vec3(0.17, 0.04, 0.16), vec3(0.64, 0.12, 0.27), vec3(1.0, 0.58, 0.56));
    const vec3 amber[3] = vec3[](vec3(0.29, 0.11, 0.14), vec3(0.88, 0.52, 0.13), vec3(1.0, 0.90, 0.52));
    const vec3 grey = vec3(0.3, 0.59, 0.11);
    if (custom.z > -0.5 || custom.z < -2.5) return tinted;
    vec3 tint = max(color.rgb, 0.01), painted = tinted / tint;
    vec2 hue = vec2(painted.r - 0.5 * (painted.g + painted.b), 0.866 * (painted.g - painted.b));
    float light = dot(painted, grey), strength = length(hue) / max(light, 0.01);
    float warmth = hue.x / max(length(hue), 0.001);
    float near = dot(hue, vec2(cos(more.z), sin(more.z))) / max(length(hue), 0.001);
    float least = warmth > 0.6 ? 0.8 : 0.2;  // skin and leather have warm hues, too, but paler ones
    float cloth = smoothstep(0.80, 0.88, near) * smoothstep(least, least + 0.1, strength);
    vec3 dye[3] = amber;
    if (custom.z > -1.5) dye = burgundy;
    vec3 dyed = mix(mix(dye[0], dye[1], smoothstep(0.08, 0.42, light)), dye[2], smoothstep(0.5, 1.0, light));
    return tint * mix(painted, dyed, cloth * (1.0 - step(0.5, shines)));
}
