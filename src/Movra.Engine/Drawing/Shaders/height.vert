out float height;

void main()
{
    vec4 position = world * vec4(vertexPosition, 1.0);
    gl_Position = viewProjection * position;
    height = (position.y - shadowHeight.x) * shadowHeight.y;
}
