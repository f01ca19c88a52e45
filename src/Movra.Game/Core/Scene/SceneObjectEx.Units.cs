namespace Movra.Game;

public static partial class SceneObjectEx
{
    public static void SetPositionByGrid(this SceneObject go, int x, int z) =>
        go.SetPosition(GridManager.instance.GetGridCenter(x, z));

    public static int GetFrontGrid(this SceneObject go, int d) => GridManager.instance.GetFrontGrid(go, d);

    public static int GetRearGrid(this SceneObject go, int d) => GridManager.instance.GetRearGrid(go, d);

    public static Vector3? GetFrontGridPosition(this SceneObject go, int d) => GetCellCenter(go.GetFrontGrid(d));

    public static Vector3? GetRearGridPosition(this SceneObject go, int d) => GetCellCenter(go.GetRearGrid(d));

    /// <summary>
    /// Returns whether a unit is dead or being revived. A unit without a <see cref="BehaviorController"/> counts as
    /// dead.
    /// </summary>
    public static bool IsDead(this SceneObject go)
    {
        if (go.FindBehaviorController() is { } behavior)
            return behavior.currentStateName is "Death" or "Relive";
        GlobalManager.LogException(new InvalidOperationException(
            $"{go.Path} has no behaviour in the state {GlobalManager.instance.currentState?.name}"));
        return true;
    }

    public static bool IsNullOrDead(this SceneObject? go) => go == null || go.IsDead();

    public static bool IsNullOrNotActivate(this SceneObject? go) => go == null || !go.ActiveSelf;

    public static bool IsDeadOrSleeping(this SceneObject go) => GetStateName(go) is "Death" or "Relive" or "Sleep";

    public static bool IsInCombatState(this SceneObject go) =>
        GetStateName(go) is not ("Death" or "Relive" or "Sleep" or "Happy" or "CombatOver");

    public static bool IsCorpse(this SceneObject go) => go.Tag == "Corpse";

    public static bool IsTower(this SceneObject go) => go.GetPropController().GetBool("is_tower");

    public static bool IsSummonMonster(this SceneObject go) => go.GetPropController().GetBool("is_summon");

    public static bool IsCaptive(this SceneObject go) => go.GetPropController().GetBool("is_captive");

    /// <summary>Returns whether a unit fights on the player's side.</summary>
    public static bool IsMainPlayerHero(this SceneObject hero) =>
        GetCamp(hero) == GetCamp(GlobalManager.main_combat_actor!);

    /// <summary>Returns whether other units may choose this unit as their target.</summary>
    public static bool IsTrackable(this SceneObject? go)
    {
        if (go == null || (GlobalManager.instance.isPlayback && go.GetPropController().GetBool("view_obj_death")))
            return false;
        return go.GetBehaviorController().IsTrackable();
    }

    internal static string GetCamp(SceneObject go) => go.GetPropController().GetString("camp");

    private static string GetStateName(SceneObject go) => go.GetBehaviorController().currentStateName;

    private static Vector3? GetCellCenter(int grid) => grid == -1 ? null : GridManager.instance.GetGridCenter(grid);
}
