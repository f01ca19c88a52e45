namespace Movra.Game;

/// <summary>A picture cut out by a mask, like the round heads of heroes and lords.</summary>
public class XTextureWithMask : XSpriteTexture
{
    /// <summary>Shows only what the alpha of a texture lets through; a missing one changes nothing.</summary>
    public void SetMaskTexture(string name)
    {
        if (ResourceManager.LoadTexture(name) is { } mask)
            Mask = mask;
    }

    public void SetGray(bool b) => Grey = b;
}
