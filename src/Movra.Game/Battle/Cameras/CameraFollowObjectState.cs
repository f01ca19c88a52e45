/*
 * Eases the shared look-at point toward the target's place on the middle line each frame, and
 * reports arrival once per start.
 */
namespace Movra.Game;

/// <summary>Moves the camera along the battlefield to an object and calls "on_complete" on arrival.</summary>
public sealed class CameraFollowObjectState(string name, CameraController controller)
    : CameraFollowState(name, controller)
{
    private bool m_isComplete;

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        m_isComplete = false;
    }

    protected override void UpdateCameraTransform()
    {
        if (GetCameraTarget() is not { IsDestroyed: false } target)
            return;
        var goal = FollowFromSide(target, 1.5f);
        // Arrival is judged by the look-at point, not the camera; the limit is squared, so about
        // 0.22 units.
        if (m_isComplete || Vector3.DistanceSquared(View.m_lookat_pos!.Value, goal) >= 0.05f)
            return;
        m_isComplete = true;
        state_ps!.GetEventCallback("on_complete")?.Invoke(XEvent.Empty);
    }
}
