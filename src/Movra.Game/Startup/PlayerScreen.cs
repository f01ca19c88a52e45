namespace Movra.Game;

/// <summary>Base of screens that draw themselves from their arguments and from what the player has.</summary>
public abstract class PlayerScreen : ActorScreen
{
    protected static ZubBuffController Buffs => Player.GetZubBuffController();

    protected string m_build_idu => Args.GetString("build_idu");

    /// <summary>The entry of the building that the screen was opened for.</summary>
    protected JsonTree Building => Store.GetSubJsonTree("maincity.building_list." + m_build_idu) ?? JsonTree.Empty;

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Draw();
    }

    /// <summary>Has other screens draw themselves anew, where they are open.</summary>
    protected static void Refresh(params ReadOnlySpan<string> screens)
    {
        foreach (var screen in screens)
            UIMgr.instance.OnEvent(screen, screen == "UIMainUI" ? "UpdateQueueList" : "UpdateUI");
    }

    protected static void Spend(
        int diamonds, ZubShopController.EUseDiamondTipFlag purpose, StdCallbackFunc paid, Func<bool>? stands = null) =>
        Player.Need<ZubShopController>().UseDiamond(diamonds, paid, null, purpose, true, true, stands);

    /// <summary>As above, for a price that follows what the player has: nothing is bought once it has risen.</summary>
    protected static void Spend(Func<int> price, ZubShopController.EUseDiamondTipFlag purpose, StdCallbackFunc paid)
    {
        var named = price();
        Spend(named, purpose, paid, () => price() <= named);
    }

    /// <summary>
    /// For ending work at once: the price falls with the time that is left, and the question goes with the work.
    /// </summary>
    /// <param name="left">The seconds that it still takes.</param>
    protected static void SpendToFinish(
        Func<int> left, ZubShopController.EUseDiamondTipFlag purpose, StdCallbackFunc paid, Func<bool>? stands = null)
    {
        Player.Need<ZubShopController>().UseDiamond(Price(), paid, null, purpose, true, true, stands, Price);

        int Price() => Items.GetNeedDiamond("T", left());
    }

    /// <summary>Fills the screen as it is shown.</summary>
    protected abstract void Draw();

    protected void PointAt(string name, ArrowDirection direction) =>
        ArrowManager.ShowArrowAtObj(FindChild(name), direction, "", 0, null);
}
