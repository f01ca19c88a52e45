uniform sampler2D _MainTex;

// From one pixel to the next along the blur.
uniform vec4 blurStep;

// Whole pixels: blending between them takes a renderer in software several times as long.
vec4 pixel(int steps)
{
    return texelFetch(_MainTex, clamp(ivec2(gl_FragCoord.xy) + ivec2(blurStep.xy) * steps, ivec2(0), textureSize(_MainTex, 0) - 1), 0);
}

void main()
{
    target = pixel(0) * 0.28 + (pixel(1) + pixel(-1)) * 0.22 + (pixel(2) + pixel(-2)) * 0.14;
}
