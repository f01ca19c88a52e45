namespace Movra.Game;

// Whether the player's heroes cast their rage skills by themselves, which he chooses for each kind of battle.
public abstract partial class BattleState
{
    public static void SaveAutoBattleSetting(string type, bool isAuto)
    {
        if (GlobalManager.main_actor != null)
            PreferenceStore.Current.SetInt(AutoBattleKey(type), isAuto ? 1 : 2);
    }

    public bool IsTeamAutoUseActiveSkill() =>
        GlobalManager.main_combat_actor!.GetFormationController().IsTeamAutoUseActiveSkill();

    /// <returns>Whether they do from now on.</returns>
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
