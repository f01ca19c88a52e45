namespace Movra.Game;

/// <summary>A picture that is always as large as its texture.</summary>
public sealed class AutoSizeTexture : Picture
{
    public override void InvalidateMesh()
    {
        base.InvalidateMesh();
        if (Object != null)
            ResizeToPicture();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        ResizeToPicture();
    }
}
