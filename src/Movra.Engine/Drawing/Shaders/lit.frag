in vec3 shade;
in vec3 shine;
in vec3 place;
in float haze;

void main()
{
    target = vec4(mix(shade + shine * sunlight(place), fogColor.rgb, haze), 1.0);
}
