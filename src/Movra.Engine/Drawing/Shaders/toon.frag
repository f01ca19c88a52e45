in vec4 color;
in vec3 normal;
in vec3 toEye;
in float gloss;
in float haze;

uniform vec4 _Fade = vec4(1.0);
uniform vec4 _Flash;

void main()
{
#ifdef FADING
    // Leaves out single pixels instead of blending, which would make the outline and the back visible.
    if (fract(dot(floor(gl_FragCoord.xy), vec2(0.7548777, 0.5698403))) >= _Fade.x)
        discard;
#endif
    vec3 own = color.rgb;
    if (gloss < 0.0)
    {
        target = vec4(mix(own * own * 0.2 + vec3(0.07, 0.04, 0.09), fogColor.rgb, haze), 1.0);
        return;
    }
    vec3 n = normalize(normal);
    vec3 v = normalize(toEye);
    float facing = dot(n, sun.xyz);
    // The side in the shade has a stronger and cooler colour instead of a grey one.
    vec3 dark = own * mix(own, vec3(1.0), 0.55) * vec3(0.8, 0.69, 0.84) * (0.95 + 0.15 * n.y);
    vec3 lit = own * mix(vec3(1.0), sunColor.rgb, 0.2) * (0.92 + 0.2 * facing);
    vec3 shown = mix(dark, lit, smoothstep(0.1, 0.3, facing));
    // Glossy surfaces reflect a bright sky above a dark horizon.
    vec3 mirrored = reflect(-v, n);
    shown *= 1.0 + gloss * (0.34 * smoothstep(-0.05, 0.2, mirrored.y) - 0.2);
    shown += gloss * 0.4 * smoothstep(0.86, 0.92, dot(mirrored, sun.xyz));
    vec3 away = normalize(v * dot(v, sun.xyz) - sun.xyz + vec3(0.0, 0.75, 0.0));
    shown += (own * 0.4 + vec3(0.14, 0.24, 0.34)) * smoothstep(0.5, 0.3, dot(n, v)) * smoothstep(0.3, 0.7, dot(n, away));
    shown = mix(mix(own, shown, color.a), vec3(1.0), _Flash.x);
    target = vec4(mix(shown, fogColor.rgb, haze), 1.0);
}
