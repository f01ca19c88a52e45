out vec3 shade;
out vec3 shine;
out vec3 place;

uniform vec4 time;

#ifdef TEXTURED
out vec2 uv;
out float haze;
#endif

void main()
{
    vec4 position = world * vec4(vertexPosition, 1.0);
#ifdef TEXTURED
    float flutter = 0.0;
    uv = vertexUv * _MainTex_ST.xy + _MainTex_ST.zw;
#else
    float flutter = vertexUv.x;
#endif
    float wave = time.x * 7.0 - dot(position.xz, vec2(5.0, 3.0));
    position.z += flutter * sin(wave);
    gl_Position = viewProjection * position;

    vec3 normal = normalize(mat3(world) * vertexNormal);
    vec3 color = vertexColor.rgb * _Color.rgb * (1.0 + 2.0 * flutter * cos(wave));
    vec3 around = mix(groundColor.rgb, skyColor.rgb, normal.y * 0.5 + 0.5);
    shade = color * mix(vec3(1.0), around, vertexColor.a);
    shine = color * sunColor.rgb * (max(dot(normal, sun.xyz), 0.0) * vertexColor.a);
    // A very large height means that the point is never in the shade.
    place = vec3((shadowMatrix * position).xy, sun.w > 0.0 ? max((position.y - shadowHeight.x) * shadowHeight.y, 0.0) : 80.0);
    float far = clamp((length(position.xyz - eye.xyz) - fog.x) * fog.y, 0.0, 1.0) * fog.z;
#ifdef TEXTURED
    haze = far;
#else
    // Without a texture, the fog can be added to the vertex colours, which is faster than adding it for each pixel.
    shade = mix(shade, fogColor.rgb, far);
    shine *= 1.0 - far;
#endif
}
