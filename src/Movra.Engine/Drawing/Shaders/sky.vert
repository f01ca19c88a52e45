out vec3 direction;

void main()
{
    direction = vertexPosition;
    // As far away as can be.
    gl_Position = (viewProjection * vec4(eye.xyz + vertexPosition * 10.0, 1.0)).xyww;
}
