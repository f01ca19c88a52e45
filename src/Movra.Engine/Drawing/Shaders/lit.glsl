// Light on solid things: one sun, sky and ground. It is worked out for each corner; only the shadow is looked up for each
// point.
uniform vec4 sun;
uniform vec4 sunColor;
uniform vec4 skyColor;
uniform vec4 groundColor;
uniform vec4 fog;
uniform vec4 fogColor;
uniform mat4 shadowMatrix;

// The lowest ground under any shadow, and how steeply the map's values fall with height.
uniform vec4 shadowHeight;

#ifdef FRAGMENT
uniform sampler2D shadowMap;

// The share of the sun that reaches a point, from its place in the shadow map and its height there.
float sunlight(vec3 place)
{
    return clamp(exp(place.z) * texture(shadowMap, place.xy).r, 0.0, 1.0);
}
#endif
