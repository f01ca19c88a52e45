uniform sampler2D _MainTex;

// Offset between neighbouring pixels in the direction of the blur.
uniform vec4 blurStep;

// Reads whole pixels, because a software renderer needs several times as long to interpolate.
vec4 pixel(int steps)
{
    return texelFetch(_MainTex, clamp(ivec2(gl_FragCoord.xy) + ivec2(blurStep.xy) * steps, ivec2(0), textureSize(_MainTex, 0) - 1), 0);
}

void main()
{
    target = pixel(0) * 0.28 + (pixel(1) + pixel(-1)) * 0.22 + (pixel(2) + pixel(-2)) * 0.14;
}
