/*
 * Runs through the item table and uses each usable item the way the bag screen does, against the
 * loopback server. Before an item is used, CreateEffectChecks turns its table row into checks that
 * remember the current amounts; afterwards they compare the gains with the promise. Items that
 * open a screen of their own are just opened and closed there, and a second test uses up three of
 * them on their screens. A new item in the table is thus tested without a change here, unless it
 * has a new kind of effect.
 */
using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.Items;

/// <summary>Uses every usable item in the bag and checks that its effects occur exactly once.</summary>
public sealed class ItemEffectTests()
    : PlayerTest("""{"lord":{"lv":10},"maincity":{"building_list":{"1":{"build_lv":8}}}}""", runningEvent: "BITEFIGHT")
{
    /// <summary>
    /// Items that open a screen instead of taking effect at once. The key is the beginning of the item's id, the value
    /// the screen's name.
    /// </summary>
    private static readonly Dictionary<string, string> s_screens = new()
    {
        ["CN1"] = "StrongestUnionChangeNameUI", ["CN2"] = "StrongestUnionChangeNameUI",
        ["TRANSFER_RANDOM"] = "ResetLordGeniusUI", ["HEXP"] = "AddHeroListExpUI", ["HEROS"] = "AllHeroListUI",
        ["HEART_M"] = "DarknessActivityUI", ["RUNE"] = "MagicDoorUI", ["MEDAL"] = "HeroInstallEquipUI",
    };

    private ZubBuffController Buffs => Player.GetZubBuffController();

    [Fact]
    public void Every_usable_item_has_the_promised_effects()
    {
        var usableItems =
            ConfigManager.Table("item").SubTrees().Where(static item => item.Row.GetBool("useable")).ToList();
        InTransaction(tx =>
        {
            // Adds the difference to the owned amount, so that the player has exactly enough for
            // one use. With 5 owned and a use_num of 1, the change is -4.
            foreach (var (id, row) in usableItems)
                tx.GetPlayer(1).ChangeGoods(id, row.GetInt("use_num", 1) - tx.GetPlayer(1).GetOwnedAmount(id));
        });
        WaitFor(() => usableItems.All(item => GetOwnedCount(item.Key) == item.Row.GetInt("use_num", 1)));

        // Failures are collected instead of asserted at once, so that one run names all items
        // whose effects are wrong.
        var failedItems = new List<string>();
        foreach (var (id, row) in usableItems)
        {
            // ToList is essential: the checks come from an iterator, which would otherwise read
            // the amounts "before" only after the item is used. The remaining amount needn't be 0,
            // as earlier items may have given more of this one.
            var (effectChecks, remaining) =
                (CreateEffectChecks(row).ToList(), GetOwnedCount(id) - row.GetInt("use_num", 1));
            Items.bagUseItem(id, 0, null);
            // Without a match, FirstOrDefault returns an empty pair whose Value is null, so the
            // pattern fails and the item is used normally.
            if (s_screens.FirstOrDefault(entry =>
                id.StartsWith(entry.Key, StringComparison.Ordinal)).Value is { } screen)
            {
                Screen(screen);
                UIMgr.instance.CloseUI(screen);
                continue;
            }
            // An item is either used at once, or asks for a quantity or a confirmation first.
            WaitFor(() => GetOwnedCount(id) <= remaining || IsOpen("UseItemsUI") || IsOpen("MessageBox"));
            if (IsOpen("UseItemsUI"))
                Click(Screen("UseItemsUI"), "use");
            // Checked after the quantity dialog, because pressing "use" there can lead to a
            // question.
            if (IsOpen("MessageBox"))
                Click(Screen("MessageBox").xWidget<XList>("btnList")
                    .First(static button =>
                        button.Object.NeedInChildren<Label>().Text == Localization.Get("word_ok")).Object);
            WaitFor(() => GetOwnedCount(id) <= remaining && !GlobalManager.requestMgr.isBusy);
            // An item without a single check counts as failed too. Otherwise an unknown kind of
            // effect would go unnoticed.
            if (effectChecks.Count == 0 || !effectChecks.TrueForAll(static isFulfilled => isFulfilled()))
                failedItems.Add(id);
        }
        Assert.True(failedItems.Count == 0, string.Join(' ', failedItems));
    }

    [Fact]
    public void Items_that_open_a_screen_are_used_up_on_that_screen()
    {
        string[] itemIds = ["CN1", "HEXP2", "TRANSFER_RANDOM"];
        InTransaction(tx =>
        {
            foreach (var id in itemIds)
                tx.GetPlayer(1).ChangeGoods(id, 1 - tx.GetPlayer(1).GetOwnedAmount(id));
        });
        WaitFor(() => itemIds.All(id => GetOwnedCount(id) == 1));
        var lordController = Player.GetMainActorController();
        // Remembered before the items are used, as the comparisons below need the old values.
        var (position, exp) = ((Store.GetInt("x"), Store.GetInt("y")), GetHeroExp());

        Items.bagUseItem("CN1", 0, null);
        var nameScreen = Screen("StrongestUnionChangeNameUI");
        nameScreen.Object.GetComponentInChildren<TextInput>()!.Text = "Hallgerd";
        Click(nameScreen, "SaveBtn");
        WaitFor(() => GetOwnedCount("CN1") == 0);
        Assert.Equal("Hallgerd", lordController.name);

        Items.bagUseItem("HEXP2", 0, null);
        var heroScreen = Screen("AddHeroListExpUI");
        Click(heroScreen.xWidget<XList>("list")[0].Object);
        heroScreen.CloseUI();
        WaitFor(() => GetOwnedCount("HEXP2") == 0 && GetHeroExp() == exp + 500);

        Items.bagUseItem("TRANSFER_RANDOM", 0, null);
        Click(Screen("ResetLordGeniusUI"), "ResetBtn");
        WaitFor(() => GetOwnedCount("TRANSFER_RANDOM") == 0);
        // The position is awaited separately, so the test doesn't depend on the count and the
        // position changing together.
        WaitFor(() => (Store.GetInt("x"), Store.GetInt("y")) != position);

        // Sums over all owned heroes, so it doesn't matter which hero is first in the list.
        int GetHeroExp() =>
            Player.GetHeroController().GetOwnHeros(static _ => true).Sum(static owned => owned.GetInt("exp"));
    }

    /// <summary>
    /// Returns a check for each effect that an item promises. Call this method before the item is used, and the checks
    /// afterwards.
    /// </summary>
    private IEnumerable<Func<bool>> CreateEffectChecks(JsonTree item)
    {
        var effects = item.GetSubJsonTree("effect")?.GetKeys() ?? [];
        // Most effects are plain gains, read from the place that belongs to the key. Other keys
        // are ids of goods. The key vip_time is left out because it sets an end time and buffs
        // instead of an amount.
        foreach (var key in effects.Where(static key => key != "vip_time"))
            yield return CheckGain(item.GetInt("effect." + key), key switch
            {
                "en" => () => Player.GetMainActorController().energy,
                "lord_exp" => () => Store.GetInt("lord.exp"),
                "vip_score" => () => Store.GetInt("user_info.vip_score"),
                "water" => () => Store.GetInt("churchView.water"),
                _ => () => GetOwnedCount(key),
            });
        if (effects.Contains("vip_time"))
            yield return () =>
            {
                // The buff's end must first match the VIP time in the store; before that, the buff
                // values may be outdated.
                WaitFor(() => Buffs.mainCityBuffInfo.GetInt("VIPT1.endTime") == Store.GetInt("user_info.vip_time"));
                return Buffs.GetTimeBuffValue("10_spd_build") == 0.1f && Buffs.GetTimeBuffValue("10_spd_train") == 0.1f;
            };
        foreach (var (buff, _) in item.GetSubJsonTree("buff") ?? JsonTree.Empty)
            yield return () => Buffs.GetTimeBuffValue(buff) == item.GetFloat("buff." + buff);
        if (item.GetStringList("random_box_item_list") is { Count: > 0 } prizes)
        {
            // The list consists of groups of three, starting with the id and the amount. The
            // amounts owned are read here, before the use, for each possible prize. One matching
            // gain is enough, since the prize is random.
            var gains =
                prizes.Chunk(3).Select(prize => CheckGain(int.Parse(prize[1]), () => CountPieces(prize[0]))).ToList();
            yield return () => gains.Exists(static isFulfilled => isFulfilled());
        }
        // The new lair exists on the map and not in the bag, so it is counted in the server's
        // data.
        if (item.GetInt("lair_lv") > 0)
            yield return CheckGain(1, () => InTransaction(tx => tx.Cells.Where("kind = @0", (int)CellKind.Lair).Count));

        // Reads the amount now and again when the returned check is called. The gain must be
        // equal, not just sufficient: for a promised 3, going from 5 to 11 fails, which reveals an
        // effect that occurs twice.
        static Func<bool> CheckGain(int amount, Func<int> readAmount)
        {
            var amountBefore = readAmount();
            return () => readAmount() - amountBefore == amount;
        }

        // Includes hero equipment, because the bag stores each piece separately instead of an amount.
        int CountPieces(string id) =>
            GetOwnedCount(id) + Items.GetHeroEquipList(null, true).Count(piece => piece.GetString("id") == id);
    }
}
