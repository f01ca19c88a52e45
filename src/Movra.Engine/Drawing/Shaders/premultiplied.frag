void main()
{
    // The texture's colours are already multiplied by their alpha, the tint isn't.
    target = texture(_MainTex, uv) * vec4(color.rgb * color.a, color.a) * clipped();
    target.rgb = mix(target.rgb, grey(target.rgb), greyness);
}
