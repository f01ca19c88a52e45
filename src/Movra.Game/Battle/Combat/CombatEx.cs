namespace Movra.Game;

/// <summary>What the combat rules do with units all the time.</summary>
internal static class CombatEx
{
    public static bool IsAlive([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] this SceneObject? unit) =>
        !unit.IsNullOrDead();

    /// <summary>From how far a unit's blows reach a target.</summary>
    public static float ReachTo(this SceneObject unit, SceneObject target) =>
        unit.GetCombatController().reach + (target.FindCombatController()?.girth ?? 0);

    public static bool Reaches(this SceneObject unit, SceneObject target) =>
        Vector3.Distance(unit.GetPosition(), target.GetPosition()) <= unit.ReachTo(target);

    /// <summary>Fires an event on a unit's bus. Its parameters last only for the call.</summary>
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

    /// <summary>Reports a row that can't be used; the battle goes on without it.</summary>
    public static void LogBroken(string what, string id, Exception fault) =>
        GlobalManager.LogError($"{what} id:{id} {fault}");

    /// <summary>The nearest whole number, halves to the even one.</summary>
    public static int Rounded(this float value) => (int)MathF.Round(value);
}
