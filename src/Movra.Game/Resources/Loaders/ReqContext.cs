namespace Movra.Game;

/// <summary>A unit that is being created by <see cref="WaitForCreateUnits"/>.</summary>
public sealed class ReqContext(JsonTree ps, StepRoutine<SceneObject> creation)
{
    /// <summary>The data from which the unit is created.</summary>
    public JsonTree ps { get; } = ps;

    /// <summary>The unit; null until it has been created, or if that failed.</summary>
    public SceneObject? xo { get; private set; }

    internal bool IsOver()
    {
        if (xo == null && creation.isOver)
            xo = creation.Value;
        return creation.isOver;
    }
}
