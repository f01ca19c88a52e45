namespace Movra.Game;

/// <summary>Keeps a model on a widget, at a size of its own.</summary>
public sealed class ModelFollowUI : Component
{
    public SceneObject? m_target { get; set; }

    public float m_scale { get; set; } = 1;

    /// <summary>Draws the model.</summary>
    public Camera? myCamera { get; set; }

    /// <summary>The point that <see cref="myCamera"/> shows where the target's camera shows another one.</summary>
    public Vector3 UIWorldPosToWorldPos(Vector3 uiWorldPos) =>
        m_target != null && myCamera is { } own && PointerEvents.CameraOf(m_target) is { } camera
            ? own.ViewportToWorld(camera.WorldToViewport(uiWorldPos))
            : uiWorldPos;

    protected override void OnFrame()
    {
        if (m_target == null)
            return;
        Object.SetScale(m_scale);
        Object.SetPosition(m_target.GetPosition());
    }
}
