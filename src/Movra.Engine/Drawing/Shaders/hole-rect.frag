// Centre of the hole and half its size, both relative to the screen (0 to 1).
uniform vec4 _Ps;

void main()
{
    target = picture();
    vec2 away = abs(screen - _Ps.xy) - _Ps.zw;
    if (max(away.x, away.y) < 0.0)
        target.a = 0.0;
}
