in vec3 shade;
in vec3 shine;
in vec3 place;

void main()
{
    target = vec4(shade + shine * sunlight(place), 1.0);
}
