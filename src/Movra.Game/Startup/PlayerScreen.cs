namespace Movra.Game;

/// <summary>Base class of the screens that draw themselves from their arguments and the player's data.</summary>
public abstract class PlayerScreen : ActorScreen
{
    protected static ZubBuffController Buffs => Player.GetZubBuffController();

    /// <summary>The id of the building slot for which the screen was opened.</summary>
    protected string m_build_idu => Args.GetString("build_idu");

    /// <summary>The data of the building for which the screen was opened.</summary>
    protected JsonTree Building => Store.GetSubJsonTree("maincity.building_list." + m_build_idu) ?? JsonTree.Empty;

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Draw();
    }

    /// <summary>Redraws other screens that are open.</summary>
    protected static void Refresh(params ReadOnlySpan<string> screens)
    {
        foreach (var screen in screens)
            UIMgr.instance.OnEvent(screen, screen == "UIMainUI" ? "UpdateQueueList" : "UpdateUI");
    }

    protected static void ConfirmPrice(
        int diamonds, ZubShopController.EUseDiamondTipFlag purpose, StdCallbackFunc onConfirmed,
        Func<bool>? isStillValid = null) =>
        Player.Need<ZubShopController>().UseDiamond(diamonds, onConfirmed, null, purpose, true, true, isStillValid);

    /// <summary>
    /// Asks the player to confirm a price that depends on what he has. Nothing is bought if the price rises before he
    /// agrees.
    /// </summary>
    protected static void ConfirmPrice(Func<int> getPrice, ZubShopController.EUseDiamondTipFlag purpose,
        StdCallbackFunc onConfirmed)
    {
        var shownPrice = getPrice();
        ConfirmPrice(shownPrice, purpose, onConfirmed, () => getPrice() <= shownPrice);
    }

    /// <summary>
    /// Asks the player to confirm the price for finishing work at once. The price falls with the remaining time.
    /// </summary>
    /// <param name="getSecondsLeft">Returns how many seconds the work still takes.</param>
    protected static void ConfirmFinishPrice(
        Func<int> getSecondsLeft, ZubShopController.EUseDiamondTipFlag purpose, StdCallbackFunc onConfirmed,
        Func<bool>? isStillValid = null)
    {
        Player.Need<ZubShopController>()
            .UseDiamond(Price(), onConfirmed, null, purpose, true, true, isStillValid, Price);

        int Price() => Items.GetNeedDiamond("T", getSecondsLeft());
    }

    /// <summary>Draws the screen. Called each time the screen is shown.</summary>
    protected abstract void Draw();

    protected void PointAt(string name, ArrowDirection direction) =>
        ArrowManager.ShowArrowAtObj(FindChild(name), direction, "", 0, null);
}
