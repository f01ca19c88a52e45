namespace Movra.Game;

/// <summary>
/// Turns a figure partly towards the camera and leans it back, so that its face can be seen. The unit itself, whose
/// direction matters to the rules, isn't turned.
/// </summary>
public sealed class CameraFacing : Component
{
    /// <summary>The figure's angle to the camera, as a fraction of the unit's own angle.</summary>
    private const float TurnFraction = 0.48f;

    /// <summary>How far the figure leans back, as a fraction of the camera's slope.</summary>
    private const float LeanFraction = 0.3f;

    /// <summary>
    /// An angle between the figure and the camera, in radians. Beyond it, the figure keeps turning in the same
    /// direction, so that it doesn't flip over whenever the unit's back passes the camera.
    /// </summary>
    private const float BackAngle = 2.4f;

    private float m_turnAngle;

    protected override void OnLateFrame()
    {
        if (GlobalManager.mainCamera is not { IsDestroyed: false } camera)
            return;
        var viewDirection = camera.Transform.Forward;
        var toViewer = -MathUtils.Direction(viewDirection with { Y = 0 });
        var unitForward = Transform.Parent!.Forward;
        var turnAngle = MathF.Atan2(Vector3.Cross(toViewer, unitForward).Y, Vector3.Dot(toViewer, unitForward));
        m_turnAngle = Math.Abs(turnAngle) > BackAngle && turnAngle * m_turnAngle < 0
            ? turnAngle + MathF.CopySign(MathF.Tau, m_turnAngle) : turnAngle;
        var facing =
            Vector3.Transform(toViewer, Quaternion.CreateFromAxisAngle(Vector3.UnitY, m_turnAngle * TurnFraction));
        var up = Vector3.Normalize(Vector3.UnitY + toViewer * (viewDirection.Y * LeanFraction));
        Transform.Rotation = Rotations.LookRotation(facing - up * Vector3.Dot(facing, up), up);
    }
}
