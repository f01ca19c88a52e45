namespace Movra.Game;

/// <summary>Changes a scale by pinching or with the mouse wheel.</summary>
public sealed class XTouchScale : PinchWidget
{
    private float m_curScale = 1;
    private XUIEventCallback? m_cb;

    public float maxScale { get; set; }

    public float minScale { get; set; }

    /// <summary>The current scale. Setting it doesn't call the callback.</summary>
    [NotInTemplate]
    public float CurScale
    {
        get => m_curScale;
        set => m_curScale = value;
    }

    /// <summary>Sets the callback that receives each new "scale" and the "center" of the gesture in pixels.</summary>
    public void SetCb(XUIEventCallback? cb) => m_cb = cb;

    protected override void OnZoom(float change, Vector2 center)
    {
        var scale = float.Lerp(m_curScale, change > 0 ? maxScale : minScale, Math.Min(1, Math.Abs(change)));
        if (scale == m_curScale)
            return;
        m_curScale = scale;
        m_cb?.Callback(JsonTree.Create("scale", scale, "center", center));
    }
}
