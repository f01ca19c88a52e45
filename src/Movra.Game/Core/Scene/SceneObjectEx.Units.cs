/*
 * Answers questions about battle units: where they stand on the grid, what state they are in and
 * whose side they are on. State checks compare the current state name of the unit's
 * BehaviorController with literal strings, so renaming a state means changing them here too. Flags
 * and the camp are read from the unit's property controller, and grid lookups go to GridManager.
 */
namespace Movra.Game;

public static partial class SceneObjectEx
{
    public static void SetPositionByGrid(this SceneObject unit, int x, int z) =>
        unit.SetPosition(GridManager.instance.GetGridCenter(x, z));

    /// <summary>
    /// Returns a cell index, where -1 means that there is no such cell.
    /// </summary>
    public static int GetFrontGrid(this SceneObject unit, int distance) =>
        GridManager.instance.GetFrontGrid(unit, distance);

    public static int GetRearGrid(this SceneObject unit, int distance) =>
        GridManager.instance.GetRearGrid(unit, distance);

    /// <summary>
    /// Null if there is no such cell, so check the result before placing anything there.
    /// </summary>
    public static Vector3? GetFrontGridPosition(this SceneObject unit, int distance) =>
        GetCellCenter(unit.GetFrontGrid(distance));

    public static Vector3? GetRearGridPosition(this SceneObject unit, int distance) =>
        GetCellCenter(unit.GetRearGrid(distance));

    /// <summary>
    /// Returns whether a unit is dead or being revived. A unit without a <see cref="BehaviorController"/> counts as
    /// dead.
    /// </summary>
    public static bool IsDead(this SceneObject unit)
    {
        if (unit.FindBehaviorController() is { } behavior)
            return behavior.currentStateName is "Death" or "Relive";
        // The exception is only logged, not thrown, so the caller carries on with a unit that
        // counts as dead.
        GlobalManager.LogException(new InvalidOperationException(
            $"{unit.Path} has no behaviour in the state {GlobalManager.instance.currentState?.name}"));
        return true;
    }

    /// <summary>
    /// The null test must come first, because IsDead reads the unit's components.
    /// </summary>
    public static bool IsNullOrDead(this SceneObject? unit) => unit == null || unit.IsDead();

    public static bool IsNullOrNotActivate(this SceneObject? unit) => unit == null || !unit.ActiveSelf;

    public static bool IsDeadOrSleeping(this SceneObject unit) => GetStateName(unit) is "Death" or "Relive" or "Sleep";

    /// <summary>
    /// Lists the states that are not combat, so a newly added state counts as combat unless it is
    /// named here.
    /// </summary>
    public static bool IsInCombatState(this SceneObject unit) =>
        GetStateName(unit) is not ("Death" or "Relive" or "Sleep" or "Happy" or "CombatOver");

    /// <summary>
    /// Depends on the object's tag, not on its state, so it can differ from IsDead.
    /// </summary>
    public static bool IsCorpse(this SceneObject unit) => unit.Tag == "Corpse";

    public static bool IsTower(this SceneObject unit) => unit.GetPropController().GetBool("is_tower");

    public static bool IsSummonMonster(this SceneObject unit) => unit.GetPropController().GetBool("is_summon");

    public static bool IsCaptive(this SceneObject unit) => unit.GetPropController().GetBool("is_captive");

    /// <summary>Returns whether a unit fights on the player's side.</summary>
    public static bool IsMainPlayerHero(this SceneObject hero) =>
        GetCamp(hero) == GetCamp(GlobalManager.main_combat_actor!);

    /// <summary>Returns whether other units may choose this unit as their target.</summary>
    public static bool IsTrackable(this SceneObject? unit)
    {
        // In playback, the view_obj_death flag rules a unit out before its behaviour is asked.
        if (unit == null || (GlobalManager.instance.isPlayback && unit.GetPropController().GetBool("view_obj_death")))
            return false;
        return unit.GetBehaviorController().IsTrackable();
    }

    internal static string GetCamp(SceneObject unit) => unit.GetPropController().GetString("camp");

    private static string GetStateName(SceneObject unit) => unit.GetBehaviorController().currentStateName;

    /// <summary>
    /// Cell 0 is valid; only -1 becomes null.
    /// </summary>
    private static Vector3? GetCellCenter(int grid) => grid == -1 ? null : GridManager.instance.GetGridCenter(grid);
}
