namespace Movra.Game;

// Where each way leads.
public partial class UIGetItem
{
    private const string Tavern = "B15";

    private Way ItemWay(string id) => new(id, id switch
    {
        "101" => () => Leave(static () => UIArenaNew.Show(1)),
        "102" => () => Leave(static () => UIMysteryStoreShop.Show("PreferentialShop")),
        "7" => () => UIBuyItems.ShowUI(m_itemId, 1, OnBought, Vector3.Zero),
        _ => null,
    }, HasArrow: false);

    /// <summary>Null for an exchange that isn't open to the player.</summary>
    private Way? StoneWay(string id) => id switch
    {
        "1" => new Way(id, () => Leave(UILevel.Show)),
        "2" => new Way(id, LeaveForTavern),
        "115" => new Way(id, () => Leave(UIStoredValueNew.Show)),
        "500" or "501" => ExchangeWay(id),
        _ when int.TryParse(id, CultureInfo.InvariantCulture, out _) => new Way(id, null),
        _ => new Way(id, static () => UIMgr.instance.ShowMessage("copy_tips1"), HasArrow: false, IsLevel: true),
    };

    private Way? ExchangeWay(string id) =>
        Player.GetHeroController().GetHeroByStoneId(m_itemId)?.GetString("id") is { } hero
            && HeroController.GetHeroSStrong(hero) is { } stone
            ? new Way(id, () => Leave(() => UIExchangeHeroStone.Show(stone, hero)))
            : null;

    private void OnBought(JsonTree reply)
    {
        ShowCount();
        cb?.Invoke();
    }

    private void Leave(Action open)
    {
        CloseUI();
        open();
    }

    private void LeaveForWorld()
    {
        UIMgr.instance.CloseUI("LordGemUI");
        CloseUI();
        UIWorldMap.Show(null);
    }

    private void LeaveForTavern()
    {
        CloseUI();
        if (Player.GetZubCityController().GetBuildIduById(Tavern) is not { Length: > 0 } slot)
            return;
        ZhuChengCityController.MoveToBuildIdu(slot, () =>
        {
            UIMgr.instance.CloseUI("ScreenMaskUI");
            ArrowManager.ShowArrowByBuildIds(slot, false);
            UIPubLottery.Show();
        });
    }
}
