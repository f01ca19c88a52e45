// Light on solid objects from the sun, the sky and the ground. It is calculated for each vertex; only the shadow is read for
// each pixel.
uniform vec4 sun;
uniform vec4 sunColor;
uniform vec4 skyColor;
uniform vec4 groundColor;
uniform vec4 fog;
uniform vec4 fogColor;
uniform mat4 shadowMatrix;

// The lowest height in the shadow map, and the factor k of its values e^(-k * height).
uniform vec4 shadowHeight;

#ifdef FRAGMENT
uniform sampler2D shadowMap;

// Returns the fraction of sunlight at a point, given its position in the shadow map (x, y) and its height multiplied by k (z).
float sunlight(vec3 place)
{
    return clamp(exp(place.z) * texture(shadowMap, place.xy).r, 0.0, 1.0);
}
#endif
