using System.Numerics;

namespace Movra.Game.Tests.Items;

/// <summary>Tests buying missing items and special offers, with the loopback server.</summary>
public sealed class PurchaseTests() : PlayerTest("""{"user_info":{"vip_lv":1}}""")
{
    [Theory]
    [InlineData(0, "1/99", "150")]
    [InlineData(4, "4/99", "600")]
    [InlineData(500, "99/99", "14,850")]
    public void The_initial_number_is_within_the_limit(int requestedCount, string count, string price)
    {
        UIBuyItems.ShowUI("BUILD_HIRE", requestedCount, null, Vector3.Zero);
        var dialog = Screen("BuyItemsUI");
        Assert.Equal((count, price), (dialog.xLabel("well/num").Text, dialog.xLabel("diamondNum").Text));
    }

    [Fact]
    public void An_item_is_bought_from_the_list_of_its_sources_when_the_diamonds_suffice()
    {
        var (purchaseCount, diamonds) = (0, GetOwnedCount("D"));
        UIGetItem.Show("Item", "SPD4", () => purchaseCount++);
        Click(Screen("GetItemUI").xWidget<XList>("list")[0].Object);
        var dialog = Screen("BuyItemsUI");
        ChooseNumber(dialog, 50);
        Click(dialog, "use");
        Answer("word_diamondsIn", "word_cancel");

        ChooseNumber(dialog, 3);
        Click(dialog, "use");
        AgreeToPrice();
        WaitFor(() => purchaseCount == 1);
        Assert.Equal((3, diamonds - 135), (GetOwnedCount("SPD4"), GetOwnedCount("D")));
        Assert.Equal((false, true), (IsOpen("BuyItemsUI"), IsOpen("GetItemUI")));
    }

    [Fact]
    public void Offers_report_the_chosen_number_and_enforce_their_limits()
    {
        var (counts, diamonds) = (new List<int>(), GetOwnedCount("D"));
        UIBuyItemsExtend.ShowUI("SPD4", "own", 10, 2, 5, RecordCount, Vector3.Zero);
        Buy();
        Assert.Equal((2, 0, diamonds), (Assert.Single(counts), GetOwnedCount("SPD4"), GetOwnedCount("D")));

        UIBuyItemsExtend.ShowUI(UIBuyItemsExtend.TableType.vip_store, "1", 50, 0, RecordCount, Vector3.Zero);
        Buy();
        WaitFor(() => counts.Count == 2);
        Assert.Equal((10, 10, diamonds - 360), (counts[1], GetOwnedCount("SPD4"), GetOwnedCount("D")));

        UIBuyItemsExtend.ShowUI(UIBuyItemsExtend.TableType.vip_store, "1", 1, 0, RecordCount, Vector3.Zero);
        Buy();
        WaitForMessage("msg_code_804");
        Assert.Equal((2, true), (counts.Count, IsOpen("BuyItemsExtendUI")));
        Assert.Equal("msg_code_102", Request("ShopAction.buyVipStore", "id", "4", "num", 1).error);

        void RecordCount(JsonTree reply) => counts.Add(reply.GetInt("s_count"));

        void Buy()
        {
            Click(Screen("BuyItemsExtendUI"), "use");
            AgreeToPrice();
        }
    }

    [Fact]
    public void Only_missing_items_have_to_be_paid_for()
    {
        var (chosenTypes, isBought) = (new List<int>(), false);
        UIUseItem.Show("BUILD_HIRE", 3, choice => chosenTypes.Add(choice.GetInt("type")), 0);
        Assert.Equal("300", Screen("UseItemUI").xLabel("NeedResCount").Text);
        Click(Screen("UseItemUI"), "UseItem");
        AgreeToPrice();

        UIBuyItemTip.Show("BUILD_HIRE", 2, () => isBought = true);
        Click(Screen("BuyItemTipUI"), "btn");
        WaitFor(() => isBought);
        UIUseItem.Show("BUILD_HIRE", 3, choice => chosenTypes.Add(choice.GetInt("type")), 0);
        Click(Screen("UseItemUI"), "UseItem");
        Assert.Equal([2, 1], chosenTypes);

        UIUseItem.Show("BUILD_HIRE", 3, _ => { }, 2);
        Assert.True(IsOpen("UseItemUI"));
        WaitFor(() => !IsOpen("UseItemUI"));
    }

    [Fact]
    public void Packs_can_be_browsed_and_bought_until_the_offer_ends()
    {
        ResourceManager.clientConfig = JsonTree.Parse(Engine.Assets.AssetStore.Current.ReadText("client.json"))!;
        UserPlatformMgr.instance.SelectPayPlatformAdapter();
        var now = TimeMgr.instance.GetTimeStamp();
        List<JsonTree> packs = [ConfigManager.Row("payment_pc_h5", "301"), ConfigManager.Row("payment_pc_h5", "303")];
        UIRandomBox.Show(packs, now + 600);
        var offerScreen = Screen("RandomBoxUI");
        foreach (var (button, page) in ((string, string)[])[("preBtn", "1/2"), ("preBtn", "1/2"), ("nextBtn", "2/2"),
            ("nextBtn", "2/2")])
        {
            Click(offerScreen, button);
            Assert.Equal(page, offerScreen.xLabel("page").Text);
        }
        Assert.Equal("LEXP3", offerScreen.xWidget<XZubViewBox>("list").m_itemId);

        Click(offerScreen, "btn");
        AgreeToPay();
        WaitFor(() => GetOwnedCount("LEXP3") == 4);

        UIRandomBox.Show(packs, now);
        WaitFor(() => !IsOpen("RandomBoxUI"));
    }
}
