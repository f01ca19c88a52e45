// Pictures without light: widgets, effects and all that is drawn with them.
uniform sampler2D _MainTex;

#ifdef FRAGMENT
in vec2 uv;
in vec2 uv2;
in vec4 color;
in float greyness;
in vec4 inside;
in vec2 screen;

// How much of a widget shows at this point: 0 outside its panel's area, 1 well inside.
float clipped()
{
    vec2 nearest = min(inside.xy, inside.zw);
    return clamp(min(nearest.x, nearest.y), 0.0, 1.0);
}

// The picture's colour in the widget's tint, greyed and cut off as its panel says.
vec4 picture()
{
    vec4 shown = texture(_MainTex, uv) * color;
    shown.rgb = mix(shown.rgb, grey(shown.rgb), greyness);
    shown.a *= clipped();
    return shown;
}
#endif
