// The visible part of the image, in degrees clockwise from the top.
uniform vec4 _Angle;

void main()
{
    target = picture();
    vec2 away = uv - 0.5;
    if (mod(degrees(atan(away.x, away.y)), 360.0) >= _Angle.x)
        target.a = 0.0;
}
