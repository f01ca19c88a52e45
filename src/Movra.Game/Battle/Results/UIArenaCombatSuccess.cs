namespace Movra.Game;

/// <summary>The result screen after a victory in the arena.</summary>
public class UIArenaCombatSuccess : ArenaResultScreen
{
    public static void ShowUI(JsonTree data) => UIMgr.instance.ShowUI("ArenaCombatSuccessUI", data);
}
