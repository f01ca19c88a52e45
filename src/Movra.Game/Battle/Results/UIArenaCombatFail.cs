namespace Movra.Game;

/// <summary>The result screen after a defeat in the arena.</summary>
public class UIArenaCombatFail : ArenaResultScreen
{
    public static void ShowUI(JsonTree data) => UIMgr.instance.ShowUI("ArenaCombatFailUI", data);
}
