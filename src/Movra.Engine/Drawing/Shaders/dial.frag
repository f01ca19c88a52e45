// How much of the picture is seen, in degrees from the top, clockwise.
uniform vec4 _Angle;

void main()
{
    target = picture();
    vec2 away = uv - 0.5;
    if (mod(degrees(atan(away.x, away.y)), 360.0) >= _Angle.x)
        target.a = 0.0;
}
