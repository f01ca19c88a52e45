namespace Movra.Game;

/// <summary>
/// Fades the meshes below this object back and forth between two colours, for as long as this component exists.
/// </summary>
public sealed class TweenBuildingColor : XSmartBehaviour
{
    private readonly List<(MeshRenderer Part, Material? Shared)> m_parts = [];
    private float m_elapsed;

    /// <summary>The number of seconds that a fade from one colour to the other takes.</summary>
    public float duration { get; set; } = 1;

    public Color from_color { get; set; } = Color.White;

    public Color to_color { get; set; } = new(0.6f, 0.6f, 0.6f, 1);

    /// <summary>Restores the shared materials of the meshes.</summary>
    public void ResetMat()
    {
        foreach (var (part, shared) in m_parts)
            if (part != null)
                part.Material = shared;
        m_parts.Clear();
    }

    protected override void OnStart()
    {
        foreach (var part in Object.GetComponentsInChildren<MeshRenderer>(includeInactive: false))
            m_parts.Add((part, part.Material));
    }

    protected override void OnRenderFrameUpdate()
    {
        m_elapsed += Time.RealDelta;
        var progress = 1 - Math.Abs(m_elapsed / duration % 2 - 1);
        var easedProgress = progress < 0.5f ? 16 * MathF.Pow(progress, 5) : 1 - 16 * MathF.Pow(1 - progress, 5);
        var curColor = Color.Lerp(from_color, to_color, easedProgress);
        foreach (var (part, _) in m_parts)
            if (part != null)
                part.OwnMaterial.Color = curColor;
    }

    protected override void OnDestroyed() => ResetMat();
}
