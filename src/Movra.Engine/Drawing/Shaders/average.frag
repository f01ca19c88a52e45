in vec2 uv;

uniform sampler2D _MainTex;

void main()
{
    target = vec4(texture(_MainTex, uv).rgb, _Color.a);
}
