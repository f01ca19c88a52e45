namespace Movra.Game;

/// <summary>Extension methods that the combat rules often need for units.</summary>
internal static class CombatEx
{
    public static bool IsAlive([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] this SceneObject? unit) =>
        !unit.IsNullOrDead();

    /// <summary>Returns the distance from which a unit's attacks reach a target.</summary>
    public static float GetReachTo(this SceneObject unit, SceneObject target) =>
        unit.GetCombatController().reach + (target.FindCombatController()?.girth ?? 0);

    public static bool IsInReach(this SceneObject unit, SceneObject target) =>
        Vector3.Distance(unit.GetPosition(), target.GetPosition()) <= unit.GetReachTo(target);

    /// <summary>Fires an event on a unit. The event's parameters are only valid during the call.</summary>
    public static void RaiseEvent(this SceneObject unit, string name, params ReadOnlySpan<object?> args)
    {
        var ps = JsonTree.Create(args);
        unit.FireEvent(name, ps);
        JsonTree.FreeJsonTree(ps);
    }

    public static void FlowText(this SceneObject unit, string flowID, string text = "") =>
        unit.GetAvatarController().FlowTextByID(flowID, text);

    public static void FlowText(this SceneObject unit, string flowID, int amount, string sign = "") =>
        unit.FlowText(flowID, sign + amount.ToString(CultureInfo.InvariantCulture));

    /// <summary>Logs an exception in a skill or effect, which is usually caused by its table row.</summary>
    public static void LogFailure(string what, string id, Exception fault) =>
        GlobalManager.LogError($"{what} id:{id} {fault}");

    /// <summary>Rounds to the nearest whole number, and halves to the even one.</summary>
    public static int Rounded(this float value) => (int)MathF.Round(value);
}
