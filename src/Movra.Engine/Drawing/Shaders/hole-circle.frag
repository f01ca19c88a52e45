// Centre of the hole on the screen (0 to 1), then its radius and the width of its soft edge in the widget's units.
uniform vec4 _Ps;

void main()
{
    target = picture();
    vec2 units = 2.0 / (vec2(viewProjection[0][0], viewProjection[1][1]) * length(world[0].xyz));
    float away = length((screen - _Ps.xy) * units);
    if (_Ps.z > 0.0)
        target.a *= clamp((away - _Ps.z) / max(_Ps.w, 1e-4), 0.0, 1.0);
}
