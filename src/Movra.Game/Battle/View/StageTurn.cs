namespace Movra.Game;

/// <summary>
/// Turns a figure partly towards the camera and leans it back, so that its face can be seen. The unit itself, whose
/// direction matters to the rules, isn't turned.
/// </summary>
public sealed class StageTurn : Component
{
    /// <summary>The figure's angle to the camera, as a fraction of the unit's own angle.</summary>
    private const float TurnFraction = 0.48f;

    /// <summary>How far the figure leans back, as a fraction of the camera's slope.</summary>
    private const float LeanFraction = 0.3f;

    /// <summary>
    /// An angle from the camera in radians. If a unit turns beyond it, with its back to the camera, the figure keeps
    /// showing the same side.
    /// </summary>
    private const float BackAngle = 2.4f;

    private float m_turn;

    protected override void OnLateFrame()
    {
        if (GlobalManager.mainCamera is not { IsDestroyed: false } camera)
            return;
        var view = camera.Transform.Forward;
        var toViewer = -MathUtils.Direction(view with { Y = 0 });
        var unitForward = Transform.Parent!.Forward;
        var turn = MathF.Atan2(Vector3.Cross(toViewer, unitForward).Y, Vector3.Dot(toViewer, unitForward));
        m_turn = Math.Abs(turn) > BackAngle && turn * m_turn < 0 ? turn + MathF.CopySign(MathF.Tau, m_turn) : turn;
        var facing = Vector3.Transform(toViewer, Quaternion.CreateFromAxisAngle(Vector3.UnitY, m_turn * TurnFraction));
        var up = Vector3.Normalize(Vector3.UnitY + toViewer * (view.Y * LeanFraction));
        Transform.Rotation = Rotations.LookRotation(facing - up * Vector3.Dot(facing, up), up);
    }
}
