out vec4 color;
out vec3 normal;
out vec3 toEye;
out float gloss;
out float haze;

uniform vec4 screenSize;
uniform vec4 _TintColor = vec4(0.5);

void main()
{
    vec4 position = world * vec4(vertexPosition, 1.0);
    normal = normalize(mat3(world) * vertexNormal);
    toEye = eye.xyz - position.xyz;
    // Figures have half as much fog as the scenery, so that they stand out.
    haze = clamp((length(toEye) - fog.x) * fog.y, 0.0, 1.0) * fog.z * 0.5;
    color = vertexColor * vec4(_Color.rgb * _TintColor.rgb * 2.0, 1.0);
    gloss = vertexUv.y;
    if (gloss < 0.0)
    {
        // Keeps outlines visible at any distance.
        float zoom = length(vec3(viewProjection[0].y, viewProjection[1].y, viewProjection[2].y));
        position.xyz += normal * max(0.016, 2.5 * (viewProjection * position).w / (zoom * screenSize.y));
    }
    gl_Position = viewProjection * position;
}
