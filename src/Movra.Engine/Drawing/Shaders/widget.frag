in vec2 uv;
in vec4 color;
in float greyness;
in vec2 point;

uniform sampler2D _MainTex;

void main()
{
    target = texture(_MainTex, uv) * color;
    target.rgb = mix(target.rgb, grey(target.rgb), greyness);
    target.a *= clipped(point);
}
