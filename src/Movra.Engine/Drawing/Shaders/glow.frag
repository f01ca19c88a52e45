uniform vec4 _TintColor = vec4(0.5);

void main()
{
    target = picture() * _TintColor * 2.0;
}
