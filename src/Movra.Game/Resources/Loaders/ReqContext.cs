namespace Movra.Game;

/// <summary>One unit that a loader makes.</summary>
public sealed class ReqContext(JsonTree ps, StepRoutine<SceneObject> wait)
{
    public JsonTree ps { get; } = ps;

    /// <summary>The unit once it is there; null when it couldn't be made.</summary>
    public SceneObject? xo { get; private set; }

    internal bool IsOver()
    {
        if (xo == null && wait.isOver)
            xo = wait.Value;
        return wait.isOver;
    }
}
