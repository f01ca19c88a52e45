namespace Movra.Game;

/// <summary>Turns a figure partly to the camera and lifts its chin, as on a stage. The unit around it faces as the rules say.</summary>
public sealed class StageTurn : Component
{
    /// <summary>How much the camera draws the face, beside the 1 of the unit's own direction.</summary>
    private const float Pull = 0.8f;

    /// <summary>The share of the camera's slope by which it leans back.</summary>
    private const float Lean = 0.3f;

    protected override void OnLateFrame()
    {
        if (GlobalManager.mainCamera is not { IsDestroyed: false } camera)
            return;
        var view = camera.Transform.Forward;
        var toViewer = -MathUtils.Direction(view with { Y = 0 });
        var up = Vector3.Normalize(Vector3.UnitY + toViewer * (view.Y * Lean));
        var facing = Transform.Parent!.Forward + toViewer * Pull;
        Transform.Rotation = Rotations.Look(facing - up * Vector3.Dot(facing, up), up);
    }
}
