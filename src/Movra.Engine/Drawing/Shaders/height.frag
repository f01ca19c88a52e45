in float height;

void main()
{
    target = vec4(exp(-height));
}
