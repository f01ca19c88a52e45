out vec3 direction;

void main()
{
    direction = vertexPosition;
    // Sets the depth to its maximum, behind everything else.
    gl_Position = (viewProjection * vec4(eye.xyz + vertexPosition * 10.0, 1.0)).xyww;
}
