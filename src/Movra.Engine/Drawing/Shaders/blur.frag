in vec2 uv;

uniform sampler2D _MainTex;
uniform vec4 blurStep;

void main()
{
    target = texture(_MainTex, uv) * 0.28
        + (texture(_MainTex, uv + blurStep.xy) + texture(_MainTex, uv - blurStep.xy)) * 0.22
        + (texture(_MainTex, uv + blurStep.xy * 2.0) + texture(_MainTex, uv - blurStep.xy * 2.0)) * 0.14;
}
