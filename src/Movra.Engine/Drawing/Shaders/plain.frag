// A faster shader for most widgets: those without greyness, in a panel without soft edges.
void main()
{
    target = texture(_MainTex, uv) * color;
}
