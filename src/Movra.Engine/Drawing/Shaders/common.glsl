// Included in every shader. Unused uniforms cost nothing.
uniform mat4 viewProjection;
uniform mat4 world;
uniform vec4 eye;
uniform vec4 _Color = vec4(1.0);
uniform vec4 _MainTex_ST = vec4(1.0, 1.0, 0.0, 0.0);

#ifdef VERTEX
layout(location = 0) in vec3 vertexPosition;
layout(location = 1) in vec2 vertexUv;
layout(location = 2) in vec3 vertexNormal;
layout(location = 3) in vec4 vertexColor;
layout(location = 4) in vec2 vertexUv2;
layout(location = 5) in vec4 vertexExtra;
#endif

#ifdef FRAGMENT
out vec4 target;

vec3 grey(vec3 color)
{
    return vec3(dot(color, vec3(0.299, 0.587, 0.114)));
}
#endif
