in vec3 direction;

uniform vec4 time;
uniform vec4 horizonColor;
uniform vec4 cloudAmount;

void main()
{
    vec3 d = normalize(direction);
    float up = max(d.y, 0.0);
    vec3 color = mix(horizonColor.rgb, _Color.rgb, 1.0 - pow(1.0 - up, 3.0));
    // Draws soft clouds on a flat layer, which fade out towards the horizon.
    vec2 at = d.xz / (up + 0.12) * 1.6 + time.x * 0.01;
    float heap = sin(at.x * 1.3 + sin(at.y * 0.9)) + sin(at.y * 1.7 + 1.2 * sin(at.x * 0.8)) + 0.5 * sin(at.x * 3.7 + at.y * 2.9) + 0.25 * sin(at.x * 7.9 - at.y * 6.1);
    float cloud = smoothstep(1.6 - cloudAmount.x * 1.6, 2.4, heap) * smoothstep(0.02, 0.25, up);
    target = vec4(mix(color, vec3(1.0), cloud * 0.8), 1.0);
}
