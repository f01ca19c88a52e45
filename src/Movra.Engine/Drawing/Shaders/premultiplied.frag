in vec2 uv;
in vec2 uv2;
in vec4 color;
in vec2 point;
in vec2 screen;

uniform sampler2D _MainTex;

void main()
{
    // The texture's colours hold their alpha already, the tint's don't.
    target = texture(_MainTex, uv) * vec4(color.rgb * color.a, color.a) * clipped(point);
}
