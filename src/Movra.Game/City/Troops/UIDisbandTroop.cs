namespace Movra.Game;

/// <summary>Explains where troops can be dismissed.</summary>
public class UIDisbandTroop : XUI
{
    public UIDisbandTroop() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    public static void Show() => UIMgr.instance.ShowUI("DisbandTroopUI", new JsonTree());
}
