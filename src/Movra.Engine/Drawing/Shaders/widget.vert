out vec2 uv;
out vec4 color;
out float greyness;
out vec2 point;

void main()
{
    vec4 position = world * vec4(vertexPosition, 1.0);
    gl_Position = viewProjection * position;
    uv = vertexUv;
    color = vertexColor * _Color;
    greyness = vertexExtra.x;
    point = position.xy;
}
