in vec3 shade;
in vec3 shine;
in vec3 place;
in float haze;
in vec2 uv;

uniform sampler2D _MainTex;
uniform vec4 _TintColor = vec4(0.5);
uniform vec4 _Fade = vec4(1.0);
uniform vec4 _GREEN_ON;

void main()
{
    vec4 texel = texture(_MainTex, uv);
    vec3 color = (shade + shine * sunlight(place)) * texel.rgb * _TintColor.rgb * 2.0;
    color = mix(color, grey(color) * vec3(0.75, 1.3, 0.6), _GREEN_ON.x);
    target = vec4(mix(color, fogColor.rgb, haze), texel.a * _Fade.x);
}
