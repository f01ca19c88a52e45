in vec2 uv;
in vec2 uv2;
in vec4 color;
in vec2 point;
in vec2 screen;

uniform sampler2D _MainTex;
uniform sampler2D _MaskTex;
uniform vec4 _EffectAmount;

void main()
{
    target = texture(_MainTex, uv) * color;
    target.rgb = mix(target.rgb, grey(target.rgb), _EffectAmount.x);
    target.a *= texture(_MaskTex, uv2).a * clipped(point);
}
