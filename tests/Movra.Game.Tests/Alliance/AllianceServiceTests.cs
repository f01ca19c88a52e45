/*
 * Checks that client and server agree on donations, purchases and gifts of an alliance. The flows
 * click through the screens or call the controllers, then compare the client's store with a fresh
 * reply of the server, so that a change made on only one side is noticed. Refusals are tested with
 * direct requests, which bypass the checks of the screens.
 */
using Movra.Game.Tests.Items;

namespace Movra.Game.Tests.Alliance;

/// <summary>
/// Tests the technologies, the shop and the gifts of an alliance on a real server. The player is one of its officers.
/// </summary>
public sealed class AllianceServiceTests() : PlayerTest("""
    {"user_info":{"score":{"D":50000}},"maincity":{"building_list":{"1":{"build_lv":6}}},"group":{"gid":"1","status":8}}
    """)
{
    private const string DonationScreen = "StrongestUnionTechOperationUI", TechId = "U_ROADS";

    private ZubUnionController Union => Player.GetUnionController();

    [Fact]
    public void Donations_complete_a_technology_and_earn_coins_for_the_alliances_shop()
    {
        UIStrongestUnionTech.Show();
        Click(Screen(UIStrongestUnionTech.Screen), TechId);
        var (stone, donations) = (GetOwnedCount("S"), 0);
        // Donates until the screen leaves its donation state. The number of clicks is counted
        // rather than fixed, because the checks below depend on it.
        for (; Screen(DonationScreen).xSubObject("state1").ActiveSelf; donations++)
            Click(Screen(DonationScreen), "btn_give2");
        Click(Screen(DonationScreen), "btn_upgrade");
        WaitFor(() => !IsOpen(DonationScreen));

        // The upgrade has only started, so the level is still 0.
        Assert.Equal((0, true), (Union.GetTechLvById(TechId), Union.IsUpgrading(TechId)));
        // A donation costs 1000 stone and uses up one of 20 attempts. Five donations, for example,
        // would leave 15.
        Assert.Equal(
            (stone - 1000 * donations, 20 - donations), (GetOwnedCount("S"), Store.GetInt("groupTech.donate_num")));
        Assert.Equal(TechId,
            Request("GroupAction.groupWarehouseView").res.GetSubJsonTreeList("warehouseLog")[^1].GetString("id"));

        // Taken after the donations, whose coins pay for the purchase, so that the differences
        // below come from the purchase alone.
        var (coins, speedUps) = (Store.GetInt("group.group_gold"), GetOwnedCount("SPD1"));
        UIStrongestUnionStore.Show();
        Click(Screen("StrongestUnionStoreUI"), "SpeedBtn");
        Click(Screen("StrongestUnionStoreUI").xWidget<XList>("wares")[0].Object.Need("BuyBtn"));
        WaitFor(() => Store.GetInt("group.group_gold") == coins - 1000);
        // One purchase brings five items. IndexAction.run returns the server's own count, which
        // must match the client's.
        Assert.Equal((speedUps + 5, speedUps + 5),
            (GetOwnedCount("SPD1"), Request("IndexAction.run").res.GetInt("bagView.item_list.SPD1")));
    }

    /// <summary>
    /// The third row is refused because nothing has been donated yet, and the purchase because the
    /// player starts without coins. The extra parameters are the same for all actions.
    /// </summary>
    [Theory]
    [InlineData("GroupAction.doDonate", "tech_id", "U_RALLY", "union_tech_full")]
    [InlineData("GroupAction.doDonate", "tech_id", "nothing", "msg_impossible_check")]
    [InlineData("GroupAction.techUpgrade", "tech_id", TechId, "msg_impossible_check")]
    [InlineData("GroupAction.setGroupSkill", "tech_id", "U_FURY", "msg_impossible_check")]
    [InlineData("GroupAction.buyItem", "itemid", "SHIELD_8", "union_coins_short")]
    [InlineData("GroupAction.getGiftOne", "index", "7", "union_gift_expired")]
    [InlineData("TaskAction.getGroupGrowthTask", "id", "10", "msg_impossible_check")]
    public void Requests_whose_conditions_are_not_met_are_refused(string action, string key, string value,
        string errorCode) =>
        Assert.Equal(errorCode, Request(action, key, value, "type", 1, "d_type", 1, "buy_num", 1).error);

    [Fact]
    public void The_server_also_sells_the_shop_items_that_are_listed_for_the_older_map()
    {
        GlobalManager.IS_NEW_MAP = false;
        // ToList reads the pages at once. A lazy query would run only after the flag has been set
        // back and return the items of the new map.
        var shopItems =
            Enumerable.Range(1, 4).SelectMany(page => UIStrongestUnionStore.GetStoreItem($"{page}")).ToList();
        GlobalManager.IS_NEW_MAP = true;

        // Assert.All passes on an empty list, so this has to be checked first. A refusal for lack
        // of coins shows that the server knows the item and its amount.
        Assert.NotEmpty(shopItems);
        Assert.All(shopItems, shopItem => Assert.Equal("union_coins_short",
            Request("GroupAction.buyItem", "itemid", shopItem.GetString("item"), "buy_num", shopItem.GetInt("num"))
                .error));
    }

    [Fact]
    public void A_purchase_with_money_gives_the_alliance_a_gift_that_can_be_opened_once()
    {
        ResourceManager.clientConfig = JsonTree.Parse(Movra.Engine.Assets.AssetStore.Current.ReadText("client.json"))!;
        UserPlatformMgr.instance.SelectPayPlatformAdapter();
        // The row is cloned because the payment writes its status into the order, and the shared
        // configuration must not change.
        var order = ConfigManager.Row("payment_pc_h5", "301").Clone();
        order["recharge_id"] = "301";
        Request("ShopAction.buyDiamond", "type", "301");
        Player.GetPayController().RequestPay(order);
        AgreeToPay();
        WaitFor(() => order.GetString("client_status") == "pay_ok");

        JsonTree? gift = null;
        Player.Need<ZubEmailController>().GetUnionGift("1", reply => gift = reply);
        WaitFor(() => gift is not null);

        // The gift is already booked when the reply arrives, so both counts must include it, and a
        // second attempt to open it is refused.
        var item = gift!.GetSubJsonTree("reward_list")!.GetKeys()[0];
        Assert.Equal(GetOwnedCount(item), Request("IndexAction.run").res.GetInt("bagView.item_list." + item));
        Assert.Equal("union_gift_expired", Request("GroupAction.getGiftOne", "index", "1").error);
    }
}
