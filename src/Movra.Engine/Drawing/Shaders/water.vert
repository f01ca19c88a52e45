out vec3 at;

void main()
{
    vec4 position = world * vec4(vertexPosition, 1.0);
    gl_Position = viewProjection * position;
    at = position.xyz;
}
