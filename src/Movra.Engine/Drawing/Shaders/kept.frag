uniform sampler2D _MainTex;
uniform sampler2D depthMap;

void main()
{
    ivec2 at = ivec2(gl_FragCoord.xy);
    target = texelFetch(_MainTex, at, 0);
    gl_FragDepth = texelFetch(depthMap, at, 0).r;
}
