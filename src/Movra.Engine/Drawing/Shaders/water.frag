in vec3 at;
in vec3 color;

uniform vec4 time;

// Colours of the waves from bottom to top; white unless the scene sets others.
uniform sampler2D _RampTexture;

void main()
{
    float t = time.x;
    // Adds long waves and short ones. Light is reflected where their crests meet.
    float a = sin(at.x * 0.9 + at.z * 0.5 + t * 0.8 + 1.3 * sin(at.z * 1.3 + t * 0.3));
    float b = sin(at.z * 3.3 - at.x * 0.3 - t * 1.1 + 1.2 * sin(at.x * 0.7 - t * 0.35));
    float crest = smoothstep(1.72, 1.9, a + b);
    vec3 water = color * texture(_RampTexture, vec2(0.5 + 0.25 * (a + b), 0.25)).rgb;
    water = water * (0.97 + 0.045 * a + 0.025 * b) + vec3(0.26, 0.27, 0.25) * crest;
    float haze = clamp((length(at - eye.xyz) - fog.x) * fog.y, 0.0, 1.0) * fog.z;
    target = vec4(mix(water, fogColor.rgb, haze), 1.0);
}
