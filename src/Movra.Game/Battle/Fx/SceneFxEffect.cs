namespace Movra.Game;

/// <summary>An effect at a fixed point, with the orientation of its sender.</summary>
public sealed class SceneFxEffect : FxEffect
{
    protected override void OnInit()
    {
        Object.SetPosition(m_prop.GetObject("src_pos") as Vector3? ?? default);
        if (m_sender != null)
            Object.SetOrientation(m_sender.GetOrientation());
        LoadVisual();
    }
}
