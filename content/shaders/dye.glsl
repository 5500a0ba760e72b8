// The cloth of a hunter in the dye they chose, the first or the second where `custom.z` is -1 or -2: whatever has
// the hue of their class, `more.z`. Needs canvas.glsl.
vec3 in_their_dye(vec3 tinted) {
    const vec3 burgundy = vec3(1.58, 0.42, 0.66), amber = vec3(1.38, 0.94, 0.28), grey = vec3(0.3, 0.59, 0.11);
    if (custom.z > -0.5 || custom.z < -2.5) return tinted;
    vec3 tint = max(color.rgb, 0.01), painted = tinted / tint;
    vec2 hue = vec2(painted.r - 0.5 * (painted.g + painted.b), 0.866 * (painted.g - painted.b));
    float light = dot(painted, grey), strength = length(hue) / max(light, 0.01);
    float warmth = hue.x / max(length(hue), 0.001);
    float near = dot(hue, vec2(cos(more.z), sin(more.z))) / max(length(hue), 0.001);
    float least = warmth > 0.6 ? 0.8 : 0.2;  // skin and leather are warm too, but paler
    float cloth = smoothstep(0.80, 0.88, near) * smoothstep(least, least + 0.1, strength);
    float deep = light * (1.0 - 0.35 * light);  // pale cloth takes the dye as well
    return tint * mix(painted, deep * (custom.z > -1.5 ? burgundy : amber), cloth);
}
