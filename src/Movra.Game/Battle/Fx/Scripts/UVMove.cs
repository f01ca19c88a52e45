namespace Movra.Game;

/// <summary>Scrolls its object's texture sideways.</summary>
public sealed class UVMove : Component
{
    public float speed;

    /// <summary>The vertical offset of the texture.</summary>
    public int SizeY;

    protected override void OnFrame() =>
        Object.GetComponent<Renderer>()?.OwnMaterial.TextureOffset = new Vector2((float)Time.Now * speed, SizeY);
}
