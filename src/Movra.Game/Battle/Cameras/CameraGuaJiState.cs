/*
 * Follows the target with a fixed offset, and holds still without a live one.
 */
namespace Movra.Game;

/// <summary>Shows the idle battle from the side.</summary>
public sealed class CameraGuaJiState : CameraFollowState
{
    public CameraGuaJiState(string name, CameraController controller) : base(name, controller) =>
        m_targetOffset = new Vector3(2, 6, 0);

    protected override void UpdateCameraTransform()
    {
        // Null makes MoveLookAtPoint begin at the target instead of gliding in from the origin.
        if (View.m_lookat_pos == Vector3.Zero)
            View.m_lookat_pos = null;
        if (GetCameraTarget() is { IsDestroyed: false } target)
            FollowFromSide(target, m_followSpeed);
    }
}
