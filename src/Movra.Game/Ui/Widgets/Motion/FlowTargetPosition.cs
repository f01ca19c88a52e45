namespace Movra.Game;

/// <summary>Keeps its object at a fixed offset from another object.</summary>
public sealed class FlowTargetPosition : XSmartBehaviour
{
    public float offset_x { get; set; }

    public float offset_y { get; set; }

    public float offset_z { get; set; }

    public SceneObject? m_target { get; set; }

    protected override void OnRenderFrameUpdate()
    {
        if (m_target != null)
            Object.SetPosition(m_target.GetPosition() + new Vector3(offset_x, offset_y, offset_z));
    }
}
