// Pictures without light: widgets, effects and all that is drawn with them.
uniform sampler2D _MainTex;

#ifdef FRAGMENT
in vec2 uv;
in vec2 uv2;
in vec4 color;
in vec2 tone;
in vec2 point;
in vec2 screen;

// The picture's colour in the widget's tint, greyed and cut off as its panel says.
vec4 picture()
{
    vec4 shown = texture(_MainTex, uv) * color;
    shown.rgb = mix(shown.rgb, grey(shown.rgb), tone.x) * (1.0 + 0.5 * tone.y);
    shown.a *= clipped(point);
    return shown;
}
#endif
