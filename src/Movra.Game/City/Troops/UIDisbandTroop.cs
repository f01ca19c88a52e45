namespace Movra.Game;

/// <summary>Tells where troops are dismissed.</summary>
public class UIDisbandTroop : XUI
{
    public UIDisbandTroop() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    public static void Show() => UIMgr.instance.ShowUI("DisbandTroopUI", new JsonTree());
}
