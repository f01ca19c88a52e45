out vec2 uv;
out vec2 uv2;
out vec4 color;
out vec2 tone;
out vec2 point;
out vec2 screen;

void main()
{
    vec4 position = world * vec4(vertexPosition, 1.0);
    gl_Position = viewProjection * position;
    uv = vertexUv * _MainTex_ST.xy + _MainTex_ST.zw;
    uv2 = vertexUv2;
    color = vertexColor * _Color;
    tone = vertexExtra.xy;
    point = position.xy;
    screen = gl_Position.xy / gl_Position.w * 0.5 + 0.5;
}
