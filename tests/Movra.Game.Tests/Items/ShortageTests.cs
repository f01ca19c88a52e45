namespace Movra.Game.Tests.Items;

/// <summary>What a player reads who lacks something, and where the answer leads him.</summary>
public sealed class ShortageTests() : ItemScreenTest("""
    {"user_info":{"score":{"D":0,"G":0,"W":0,"S":0,"R":0,"I":0}},"maincity":{"building_list":{"1":{"build_lv":6}}},
     "soldier_list":{"S1":{"soldier_id":"S1","sum":100,"curnum":40,"hurt":60}}}
    """)
{
    [Fact]
    public void A_treatment_that_is_too_dear_leads_to_more_of_the_resource()
    {
        UIHospitalCureSoldier.Show(Player.GetZubCityController().GetBuildIduById("B17"));
        Click(Screen("HospitalCureSoldierUI"), "TreatBtn");
        Answer("mail_function_364", "word_ok");
        Screen("UseResourceItemsUI");
    }

    [Fact]
    public void One_refusal_is_one_message()
    {
        UIDarknessActivityMerge.Show("LURE3");
        Click(Screen("DarknessActivityMergeUI"), "btn_merge");
        AssertOnlyAsked();

        UIMysteryStoreShop.Show("DecomposeShop");
        Click(Screen("MysteryStoreShopUI").xSubObject("DecomposeInfo")
            .NeedInChildren<XList>()[0].Object.Need("buy_btn"));
        AssertOnlyAsked();

        Player.Need<GemController>().GemCompose(4, "GEM1_2", null, true);
        AssertOnlyAsked();

        void AssertOnlyAsked()
        {
            Screen("MessageBox");
            Assert.False(IsOpen("AutoHiddenMessageUI"));
            UIMgr.instance.CloseUI("MessageBox");
        }
    }

    [Fact]
    public void Who_lacks_the_diamonds_for_more_fights_is_led_to_them()
    {
        UIArenaNew.Show(1);
        Click(Screen("ArenaNewUI"), "btn_challengetimes");
        Click(Screen("ConfirmUseDiamondUI"), "btn");
        Screen("MessageBox");
    }

    [Fact]
    public void Carts_need_an_institute_and_the_refusal_leads_to_its_place()
    {
        UITransportResources.Show([], null);
        Answer("transport_needs_institute", "word_goTo");
        WaitFor(() => IsOpen("ZhuChengUI"));
        Assert.False(IsOpen("TransportResourcesUI"));
    }

    [Theory]
    [InlineData("D", "MessageBox")]
    [InlineData("SS", "DecomposeShopUI")]
    [InlineData("ROSES", "GetItemUI")]
    [InlineData("RUNE", "BuyItemsUI")]
    [InlineData("GEM1_2", "GetItemUI")]
    public void Every_kind_of_good_has_a_way_to_more(string id, string screen)
    {
        Assert.False(Shortage.Covers(id, 5));
        if (id != "D")
            Answer(Localization.Format("mail_function_364", ItemTable.ItemName(id), 5), "word_ok");
        Screen(screen);
    }
}
