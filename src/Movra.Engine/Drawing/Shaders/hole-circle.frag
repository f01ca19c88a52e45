in vec2 uv;
in vec2 uv2;
in vec4 color;
in vec2 point;
in vec2 screen;

uniform sampler2D _MainTex;
// Centre on the screen (0 to 1), radius and width of the soft edge as parts of the screen's height.
uniform vec4 _Ps;
uniform vec4 screenSize;

void main()
{
    target = texture(_MainTex, uv) * color;
    vec2 away = screen - _Ps.xy;
    away.x *= screenSize.x / screenSize.y;
    if (_Ps.z > 0.0)
        target.a *= clamp((length(away) - _Ps.z) / max(_Ps.w, 1e-4) + 1.0, 0.0, 1.0);
}
