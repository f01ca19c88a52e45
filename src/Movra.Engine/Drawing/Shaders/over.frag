uniform sampler2D _MainTex;

void main()
{
    target = texelFetch(_MainTex, ivec2(gl_FragCoord.xy), 0);
}
