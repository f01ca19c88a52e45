// A widget in its own colours whose panel has no soft edges: most of them, most of the time.
void main()
{
    target = texture(_MainTex, uv) * color;
}
