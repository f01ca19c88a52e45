namespace Movra.Game;

/// <summary>Holds the battle while it is open.</summary>
public class UIBattlePause : XUI
{
    public static void Show() => UIMgr.instance.ShowUI("BattlePauseUI");
}
