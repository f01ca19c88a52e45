namespace Movra.Game;

// Remembers for each kind of battle whether the player's heroes use their rage skills automatically.
public abstract partial class BattleState
{
    public static void SaveAutoBattleSetting(string type, bool isAuto)
    {
        if (GlobalManager.main_actor != null)
            PreferenceStore.Current.SetInt(AutoBattleKey(type), isAuto ? 1 : 2);
    }

    public bool IsTeamAutoUseActiveSkill() =>
        GlobalManager.main_combat_actor!.GetFormationController().IsTeamAutoUseActiveSkill();

    /// <returns>Whether the heroes now use their rage skills automatically.</returns>
    public virtual bool SwitchTeamAutoUseActiveSkill()
    {
        var isAuto = GlobalManager.main_combat_actor!.GetFormationController()
            .SetTeamAutoUseActiveSkill(!IsTeamAutoUseActiveSkill());
        SaveAutoBattleSetting(name, isAuto);
        return isAuto;
    }

    protected virtual void ResumeAuotBattleSetting(string type)
    {
        if (GlobalManager.main_actor == null || type == "arena")
            return;
        var saved = PreferenceStore.Current.GetInt(AutoBattleKey(type));
        if (saved is 1 or 2
            || (saved == 0 && GlobalManager.main_actor.GetPropController().GetString("dungeonView.dungeon") != ""))
            GlobalManager.main_combat_actor!.GetFormationController().SetTeamAutoUseActiveSkill(saved != 2);
    }

    private static string AutoBattleKey(string type) =>
        GlobalManager.main_actor!.GetPropController().GetString("lord.uid") + "auto_battle_" + type;
}
