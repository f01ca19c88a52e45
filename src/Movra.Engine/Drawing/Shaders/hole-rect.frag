in vec2 uv;
in vec2 uv2;
in vec4 color;
in vec2 point;
in vec2 screen;

uniform sampler2D _MainTex;
// Centre and half size on the screen (0 to 1).
uniform vec4 _Ps;

void main()
{
    target = texture(_MainTex, uv) * color;
    vec2 away = abs(screen - _Ps.xy) - _Ps.zw;
    if (max(away.x, away.y) < 0.0)
        target.a = 0.0;
}
