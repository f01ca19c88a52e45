/*
 * Builds the ways that the item screen lists and leads the player to the chosen one. ItemWay and
 * StoneWay turn a way's id into a name with an action, or with null when the id has no screen
 * here. Most actions run through Leave, which closes this screen before it opens the next.
 */
namespace Movra.Game;

public partial class UIGetItem
{
    private const string Tavern = "B15";

    /// <summary>
    /// Way "7" buys on the spot: it doesn't go through Leave, and it hands the result on to cb.
    /// </summary>
    private Way ItemWay(string way) => new(WayText(way), way switch
    {
        "101" => () => Leave("ArenaNewUI", "tab", 1),
        "102" => () => Leave("MysteryStoreShopUI", "ShopType", "PreferentialShop"),
        "7" => () => UIBuyItems.ShowUI(m_itemId, 1, _ => cb?.Invoke(), Vector3.Zero),
        _ => null,
    });

    /// <summary>Soul stones are also found in levels of the campaign, which go by their names.</summary>
    private Way StoneWay(string way)
    {
        // Text that isn't a whole number is a level's name: "115" goes on to the switch, while
        // "3_5" would get a message only.
        if (!int.TryParse(way, CultureInfo.InvariantCulture, out _))
            return new Way(LevelName(way), () => UIMgr.instance.ShowMessage("copy_tips1"));
        return new Way(WayText(way), way switch
        {
            "1" => () => Leave("LevelUI"),
            "2" => LeaveForTavern,
            "115" => () => Leave("StoredValueNewUI"),
            _ => null,
        });
    }

    private static string LevelName(string level)
    {
        // A level missing from "barrier" is looked up in "barrier_elite" and labelled elite.
        var normal = ConfigManager.GetConfig("barrier", level);
        var chapter = (normal ?? ConfigManager.GetConfig("barrier_elite", level))?.GetInt("section") ?? 0;
        var index = string.Format(CultureInfo.InvariantCulture, Localization.Get("chapter_index"), chapter);
        return $"{index} [36A756]{Localization.Get(normal is null ? "copy_eliteMode" : "copy_normalMode")}[-] {Localization.Get("barrier_name_" + level)}";
    }

    private void Leave(string screen, params ReadOnlySpan<object?> arguments)
    {
        // Arguments alternate between key and value.
        var ps = JsonTree.Create(arguments);
        CloseUI();
        UIMgr.instance.ShowUI(screen, ps);
    }

    private void LeaveForRuins()
    {
        UIMgr.instance.CloseUI("LordGemUI");
        Leave("WorldMapUI");
    }

    private void LeaveForTavern()
    {
        CloseUI();
        // Without a tavern slot, the player is left with the screen closed.
        if (Player.GetZubCityController()!.GetBuildIduById(Tavern) is not { Length: > 0 } slot)
            return;
        ZhuChengCityController.MoveToBuildIdu(slot, () =>
        {
            ArrowManager.ShowArrowByBuildIds(slot, false);
            UIMgr.instance.ShowUI("PubLotteryUI");
        });
    }
}
