out vec3 at;
out vec3 color;

void main()
{
    vec4 position = world * vec4(vertexPosition, 1.0);
    gl_Position = viewProjection * position;
    at = position.xyz;
    color = vertexColor.rgb * _Color.rgb;
}
