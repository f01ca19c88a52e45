namespace Movra.Game;

/// <summary>A fight in the arena was won.</summary>
public class UIArenaCombatSuccess : ArenaResultScreen
{
    public static void ShowUI(JsonTree data) => UIMgr.instance.ShowUI("ArenaCombatSuccessUI", data);
}
