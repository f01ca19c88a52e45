namespace Movra.Game;

/// <summary>Lets the shapes below it breathe between two colours for as long as it is there.</summary>
public sealed class TweenBuildingColor : XSmartBehaviour
{
    private readonly List<(MeshRenderer Part, Material? Shared)> m_parts = [];
    private float runningTime;

    /// <summary>Seconds from one colour to the other.</summary>
    public float duration { get; set; } = 1;

    public Color from_color { get; set; } = Color.White;

    public Color to_color { get; set; } = new(0.6f, 0.6f, 0.6f, 1);

    /// <summary>Gives the shapes their shared materials back.</summary>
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
        runningTime += Time.RealDelta;
        var there = 1 - Math.Abs(runningTime / duration % 2 - 1);
        var share = there < 0.5f ? 16 * MathF.Pow(there, 5) : 1 - 16 * MathF.Pow(1 - there, 5);
        var curColor = Color.Lerp(from_color, to_color, share);
        foreach (var (part, _) in m_parts)
            if (part != null)
                part.OwnMaterial.Color = curColor;
    }

    protected override void OnDestroyed() => ResetMat();
}
