/*
 * Turns source ids into list entries whose click actions open the matching screens. OnShow picks
 * CreateItemSource for the type "Item" and CreateStoneSource for "soulStone". The actions run on a
 * later click and read m_itemId and cb, which OnShow must have set.
 */
namespace Movra.Game;

// Sources: creates the list entries for the places where an item can be obtained, and opens their screens.
public partial class UIGetItem
{
    private const string Tavern = "B15";

    /// <summary>
    /// Source "7" leaves this screen open, so that OnBought can refresh the count on it. An
    /// unlisted id still gets an entry, but with no click action.
    /// </summary>
    private ItemSource CreateItemSource(string id) => new(id, id switch
    {
        "101" => () => CloseAndOpen(static () => UIArenaNew.Show(1)),
        "102" => () => CloseAndOpen(static () => UIMysteryStoreShop.Show("PreferentialShop")),
        "7" => () => UIBuyItems.ShowUI(m_itemId, 1, OnBought, Vector3.Zero),
        _ => null,
    }, HasArrow: false);

    /// <summary>
    /// Returns a source of hero stones. Returns null for an exchange that isn't available to the player.
    /// </summary>
    private ItemSource? CreateStoneSource(string id) => id switch
    {
        "1" => new ItemSource(id, () => CloseAndOpen(UILevel.Show)),
        "2" => new ItemSource(id, CloseAndOpenTavern),
        "115" => new ItemSource(id, () => CloseAndOpen(UIStoredValueNew.Show)),
        "500" or "501" => CreateExchangeSource(id),
        _ when int.TryParse(id, CultureInfo.InvariantCulture, out _) => new ItemSource(id, null),
        _ => new ItemSource(id, static () => UIMgr.instance.ShowMessage("copy_tips1"), HasArrow: false, IsStage: true),
    };

    /// <summary>
    /// Needs both a hero that belongs to the stone m_itemId and a result from GetHeroSStrong;
    /// otherwise the null makes OnShow drop the entry.
    /// </summary>
    private ItemSource? CreateExchangeSource(string id) =>
        Player.GetHeroController().GetHeroByStoneId(m_itemId)?.GetString("id") is { } hero
            && HeroController.GetHeroSStrong(hero) is { } stone
            ? new ItemSource(id, () => CloseAndOpen(() => UIExchangeHeroStone.Show(stone, hero)))
            : null;

    private void OnBought(JsonTree reply)
    {
        ShowCount();
        cb?.Invoke();
    }

    private void CloseAndOpen(Action open)
    {
        CloseUI();
        open();
    }

    private void CloseAndOpenWorld()
    {
        UIMgr.instance.CloseUI("LordGemUI");
        CloseUI();
        UIWorldMap.Show(null);
    }

    private void CloseAndOpenTavern()
    {
        CloseUI();
        // Without a slot for the building, the click only closes this screen.
        if (Player.GetZubCityController().GetBuildIduById(Tavern) is not { Length: > 0 } slot)
            return;
        // The lottery opens in the callback, after the arrow is set on the slot.
        ZhuChengCityController.MoveToBuildIdu(slot, () =>
        {
            UIMgr.instance.CloseUI("ScreenMaskUI");
            ArrowManager.ShowArrowByBuildIds(slot, false);
            UIPubLottery.Show();
        });
    }
}
