namespace Movra.Game;

/// <summary>A picture cut out by a mask, such as the round portraits of heroes and lords.</summary>
public class XTextureWithMask : XSpriteTexture
{
    /// <summary>
    /// Masks the picture with the alpha channel of a texture. If there is no such texture, nothing changes.
    /// </summary>
    public void SetMaskTexture(string name)
    {
        if (ResourceManager.LoadTexture(name) is { } mask)
            Mask = mask;
    }

    public void SetGray(bool b) => Grey = b;
}
