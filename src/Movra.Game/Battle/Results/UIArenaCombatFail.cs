namespace Movra.Game;

/// <summary>A fight in the arena was lost.</summary>
public class UIArenaCombatFail : ArenaResultScreen
{
    public static void ShowUI(JsonTree data) => UIMgr.instance.ShowUI("ArenaCombatFailUI", data);
}
