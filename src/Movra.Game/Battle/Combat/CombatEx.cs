namespace Movra.Game;

/// <summary>Helper methods for units that the combat code often needs.</summary>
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
        var parameters = JsonTree.Create(args);
        unit.FireEvent(name, parameters);
        JsonTree.FreeJsonTree(parameters);
    }

    public static void FlowText(this SceneObject unit, string flowID, string text = "") =>
        unit.GetAvatarController().FlowTextByID(flowID, text);

    public static void FlowText(this SceneObject unit, string flowID, int amount, string sign = "") =>
        unit.FlowText(flowID, sign + amount.ToString(CultureInfo.InvariantCulture));

    /// <summary>Logs an exception in a skill or effect, which is usually caused by its table row.</summary>
    public static void LogFailure(string kind, string id, Exception exception) =>
        GlobalManager.LogError($"{kind} id:{id} {exception}");

    /// <summary>
    /// Rounds to the nearest whole number. Halves are rounded to the nearest even number, so 2.5 becomes 2.
    /// </summary>
    public static int Rounded(this float value) => (int)MathF.Round(value);
}
