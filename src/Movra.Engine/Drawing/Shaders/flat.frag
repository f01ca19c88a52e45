in vec2 uv;
in vec2 uv2;
in vec4 color;
in vec2 point;
in vec2 screen;

uniform sampler2D _MainTex;

void main()
{
    target = texture(_MainTex, uv) * color;
    target.a *= clipped(point);
}
