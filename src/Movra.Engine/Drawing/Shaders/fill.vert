out vec2 uv;

void main()
{
    uv = vertexUv;
    gl_Position = vec4(vertexUv * 2.0 - 1.0, 0.0, 1.0);
}
