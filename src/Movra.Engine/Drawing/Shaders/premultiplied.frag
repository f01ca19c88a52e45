void main()
{
    // The texture's colours hold their alpha already, the tint's don't.
    target = texture(_MainTex, uv) * vec4(color.rgb * color.a, color.a) * clipped();
    target.rgb = mix(target.rgb, grey(target.rgb), greyness);
}
