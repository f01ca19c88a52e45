// Common code for unlit images, such as widgets and effects.
uniform sampler2D _MainTex;

#ifdef FRAGMENT
in vec2 uv;
in vec2 uv2;
in vec4 color;
in float greyness;
in vec4 inside;
in vec2 screen;

// Returns the opacity at this point, from 0 outside the panel's area to 1 inside its soft edges.
float clipped()
{
    vec2 nearest = min(inside.xy, inside.zw);
    return clamp(min(nearest.x, nearest.y), 0.0, 1.0);
}

// Returns the tinted colour of the image, with the widget's greyness and the panel's clipping applied.
vec4 picture()
{
    vec4 shown = texture(_MainTex, uv) * color;
    shown.rgb = mix(shown.rgb, grey(shown.rgb), greyness);
    shown.a *= clipped();
    return shown;
}
#endif
