namespace Movra.Game;

/// <summary>
/// Turns a figure partly to the camera and lifts its chin, as on a stage. The unit around it faces as the rules say.
/// </summary>
public sealed class StageTurn : Component
{
    /// <summary>The share of a unit's turn from the camera that its figure shows.</summary>
    private const float Share = 0.48f;

    /// <summary>The share of the camera's slope by which it leans back.</summary>
    private const float Lean = 0.3f;

    /// <summary>
    /// In radians. Who turns his back to the camera shows the same side until he has turned back this far.
    /// </summary>
    private const float Back = 2.4f;

    private float m_turn;

    protected override void OnLateFrame()
    {
        if (GlobalManager.mainCamera is not { IsDestroyed: false } camera)
            return;
        var view = camera.Transform.Forward;
        var toViewer = -MathUtils.Direction(view with { Y = 0 });
        var ahead = Transform.Parent!.Forward;
        var turn = MathF.Atan2(Vector3.Cross(toViewer, ahead).Y, Vector3.Dot(toViewer, ahead));
        m_turn = Math.Abs(turn) > Back && turn * m_turn < 0 ? turn + MathF.CopySign(MathF.Tau, m_turn) : turn;
        var facing = Vector3.Transform(toViewer, Quaternion.CreateFromAxisAngle(Vector3.UnitY, m_turn * Share));
        var up = Vector3.Normalize(Vector3.UnitY + toViewer * (view.Y * Lean));
        Transform.Rotation = Rotations.LookRotation(facing - up * Vector3.Dot(facing, up), up);
    }
}
