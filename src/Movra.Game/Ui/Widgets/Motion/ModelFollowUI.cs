namespace Movra.Game;

/// <summary>Keeps a model at the position of a widget, with a fixed scale.</summary>
public sealed class ModelFollowUI : Component
{
    public SceneObject? m_target { get; set; }

    public float m_scale { get; set; } = 1;

    /// <summary>The camera that draws the model.</summary>
    public Camera? myCamera { get; set; }

    /// <summary>
    /// Converts a point that the target's camera shows to the point that <see cref="myCamera"/> shows at the same
    /// position in the window.
    /// </summary>
    public Vector3 UIWorldPosToWorldPos(Vector3 uiWorldPos) =>
        m_target != null && myCamera is { } modelCamera && PointerEvents.CameraOf(m_target) is { } camera
            ? modelCamera.ViewportToWorld(camera.WorldToViewport(uiWorldPos))
            : uiWorldPos;

    protected override void OnFrame()
    {
        if (m_target == null)
            return;
        Object.SetScale(m_scale);
        Object.SetPosition(m_target.GetPosition());
    }
}
