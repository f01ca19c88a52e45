in vec3 at;

uniform vec4 time;

// Colours from troughs to crests; plain white until the scene gives some.
uniform sampler2D _RampTexture;

void main()
{
    float t = time.x;
    // Two crossing waves; where they meet at their crests the light catches.
    float a = sin(at.x * 1.1 + at.z * 0.35 + t * 0.9 + sin(at.z * 0.8 + t * 0.5));
    float b = sin(at.z * 1.9 - at.x * 0.25 - t * 0.7 + sin(at.x * 0.5 - t * 0.4) * 1.5);
    float crest = smoothstep(1.62, 1.8, a + b);
    vec3 color = _Color.rgb * texture(_RampTexture, vec2(0.5 + 0.25 * (a + b), 0.25)).rgb * (0.93 + 0.05 * b) + vec3(0.38, 0.36, 0.3) * crest;
    float haze = clamp((length(at - eye.xyz) - fog.x) * fog.y, 0.0, 1.0) * fog.z;
    target = vec4(mix(color, fogColor.rgb, haze), 1.0);
}
