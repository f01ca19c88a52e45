namespace Movra.Game;

/// <summary>A picture that is always as large as its texture.</summary>
public sealed class AutoSizeTexture : Picture
{
    public override void InvalidateMesh()
    {
        base.InvalidateMesh();
        if (Object != null)
            ResizeToImage();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        ResizeToImage();
    }
}
