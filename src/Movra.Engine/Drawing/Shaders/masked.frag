uniform sampler2D _MaskTex;
uniform vec4 _EffectAmount;

void main()
{
    target = picture();
    target.rgb = mix(target.rgb, grey(target.rgb), _EffectAmount.x);
    target.a *= texture(_MaskTex, uv2).a;
}
