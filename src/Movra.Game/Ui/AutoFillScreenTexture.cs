namespace Movra.Game;

/// <summary>A picture that covers the whole screen.</summary>
public class AutoFillScreenTexture : Picture
{
    public void SetTexture(Texture texture) => Texture = texture;
}
