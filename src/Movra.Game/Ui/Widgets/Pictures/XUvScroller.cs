namespace Movra.Game;

/// <summary>Scrolls the image within a picture, for example for flowing water or clouds.</summary>
public sealed class XUvScroller : XSmartBehaviour
{
    private Picture? m_texture;

    /// <summary>The horizontal speed. The image moves by this number of image widths in about four seconds.</summary>
    public float scrollSpeedX { get; set; } = 0.1f;

    public float scrollSpeedY { get; set; } = 0.1f;

    protected override void OnStart()
    {
        m_texture = Object.GetComponent<Picture>();
        StartSmartUpdate();
    }

    protected override void SmartUpdate()
    {
        if (m_texture is { Uv: var uv })
            m_texture.Uv = uv with { X = uv.X + scrollSpeedX * Time.Delta, Y = uv.Y + scrollSpeedY * Time.Delta };
    }
}
