/*
 * Drives the draw screens by clicks and compares what the client then holds with the server's
 * answer. The first test spends items step by step, from a single draw to a repeated multiple
 * draw, so a step relies on what the one before it left over. RevealCards carries it past the hero
 * screens that interrupt a draw, and ListAmounts turns both sides' data into comparable text. The
 * second test checks which draw is offered while a task is waiting.
 */
using Movra.Game.Tests.Items;

namespace Movra.Game.Tests.Commerce;

public class TavernTests()
    : PlayerTest("""{"bagView":{"item_list":{"CALL_REEL2":9}},"user_info":{"score":{"D":9000}}}""")
{
    [Fact]
    public void Draws_leave_client_and_server_with_the_same_heroes_goods_and_power()
    {
        UIPubLottery.Show();
        var tavernScreen = Screen("PubLotteryUI");
        Click(tavernScreen, "OnceBtn");
        RevealCards(() => !IsOpen("ShowLotteryRewardsUI"));
        // The single draw was free, so the 9 items are untouched, and the free chance is now used
        // up.
        Assert.Equal((2, 9), (Player.GetHeroController().ownHerosCount, GetOwnedCount("CALL_REEL2")));
        Assert.False(Player.Need<ZubLotteryController>().hasFree());

        // Ten draws need 10 items and only 9 are left, so this click opens the purchase screen.
        // The missing one must arrive before the second click can draw.
        Click(Screen("PubLotteryUI"), "TenBtn");
        Click(Screen("BuyItemsUI"), "use");
        AgreeToPrice();
        WaitFor(() => GetOwnedCount("CALL_REEL2") == 10 && !IsOpen("BuyItemsUI"));
        Click(Screen("PubLotteryUI"), "TenBtn");
        var cardScreen = RevealCards(() => UIMgr.instance.GetUI("ShowLotteryRewardsUI")!.Need("BtnInfo").ActiveSelf);
        // The 2 heroes owned so far plus 1 to 10 new ones give 3 to 12, since a draw may also
        // yield something else.
        Assert.InRange(Player.GetHeroController().ownHerosCount, 3, 12);
        Assert.True(GetY("rewardPanel/4") > GetY("ui/Info"), "the middle row of cards is too low");

        Items.BuyItems("CALL_REEL2", 20, null, default);
        WaitFor(() => cardScreen.xLabel("NeedItemCount").Text == "20");
        Click(Screen("ShowLotteryRewardsUI"), "AgainBtn");
        WaitFor(() => cardScreen.xWidget<XList>("publot").count == 20);

        Assert.Equal(0, GetOwnedCount("CALL_REEL2"));
        string[] paths = ["bagView.item_list", "heroView.had"];
        // Read before the request below, so that its reply cannot influence the client's side of
        // the comparison.
        var (clientAmounts, clientPower) =
            (paths.Select(path => ListAmounts(Store.GetSubJsonTree(path)!)).ToList(), Store.GetInt("lord.sword"));
        var serverData = Request("IndexAction.run").res;
        Assert.Equal(paths.Select(path => ListAmounts(serverData.GetSubJsonTree(path)!)), clientAmounts);
        Assert.Equal(serverData.GetInt("lord.sword"), clientPower);
        Assert.Equal("msg_code_1412", Request("FeedAction.lottery", "type", 3).error);

        float GetY(string part) => cardScreen.xSubObject(part).Transform.Position.Y;
    }

    [Fact]
    public void A_task_for_heroes_leads_to_the_available_draw_for_scrolls_even_after_one_for_friendship_points()
    {
        Store.SetInt("maincity.building_list.1.build_lv", 5);
        Store.SetInt("bagView.item_list.CALL_REEL2", 10);
        UIPubLottery.Show(lotteryType: 0);
        Click(Screen("PubLotteryUI"), "Close");
        // Set after the first screen has closed, so that only the next Show has to prefer the
        // task's draw to type 0, which was shown last.
        TaskManager.instance.waitTask = new TaskObj("GD_203", ConfigManager.Row("task_growth", "GD_203"));

        UIPubLottery.Show();

        Assert.True(Screen("PubLotteryUI").xSubObject("advancedBtn/Selected").ActiveSelf);
        Assert.Equal("TenBtn", ArrowManager.GetNameArrowShow());
    }

    /// <summary>
    /// Sorts the keys and drops amounts of zero, so neither key order nor an entry that one side
    /// keeps at 0 causes a difference. An entry that is a subtree counts by its "sword" value:
    /// {"B":2,"A":0,"C":{"sword":5}} becomes "(B, 2) (C, 5)".
    /// </summary>
    private static string ListAmounts(JsonTree tree) => string.Join(' ', tree.GetKeys().Order()
        .Select(key => (key, Value: tree.GetInt(tree.IsSubJsonTree(key) ? key + ".sword" : key)))
        .Where(entry => entry.Value > 0));

    /// <summary>
    /// Waits until a condition is met. Meanwhile, closes the screen of each new hero that the drawn cards reveal.
    /// </summary>
    private XUI RevealCards(Func<bool> condition)
    {
        // Fetched before the wait, so that a condition such as "the card screen is closed" is not
        // tested before the screen has appeared.
        var cardScreen = Screen("ShowLotteryRewardsUI");
        WaitFor(() =>
        {
            if (IsOpen("ShowLotteryHeroUI"))
                UIMgr.instance.GetUI("ShowLotteryHeroUI")!.Need<XUI>().OnEscape();
            return condition();
        }, 20);
        return cardScreen;
    }
}
