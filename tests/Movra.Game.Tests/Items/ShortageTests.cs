using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Items;

/// <summary>What a player reads who lacks something, and where he is offered more.</summary>
public sealed class ShortageTests() : PlayerTest("""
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
    public void Where_nothing_is_offered_the_player_is_only_told()
    {
        UITransportResources.Show([], null);
        AssertTold("transport_needs_institute");
        Assert.False(IsOpen("TransportResourcesUI"));

        UIDarknessActivityMerge.Show("LURE3");
        Click(Screen("DarknessActivityMergeUI"), "btn_merge");
        AssertTold("bk_tips4");

        UIStoneShopTipBox.Show("", 5, null);
        Click(Screen("StoneShopTipBoxUI"), "buy_btn");
        AssertTold("msg_code_2");

        UIUseItem.Show("GEM1_2", 3, _ => { }, 0);
        Click(Screen("UseItemUI"), "UseItem");
        AssertTold(Shortage.NotEnough("GEM1_2"));

        Player.Need<GemController>().GemCompose(4, "GEM1_1", null, true);
        AssertTold(Shortage.NotEnough("GEM1_1"));

        UIMysteryStoreShop.Show("DecomposeShop");
        Click(Screen("MysteryStoreShopUI").xSubObject("DecomposeInfo")
            .NeedInChildren<XList>()[0].Object.Need("buy_btn"));
        AssertTold(Shortage.NotEnough("MP"));

        void AssertTold(string message)
        {
            WaitFor(() => UIMgr.instance.GetUI("AutoHiddenMessageUI")?.GetComponentsInChildren<Label>()
                .Any(label => label.Text == Localization.Get(message)) == true);
            Assert.False(IsOpen("MessageBox"));
        }
    }
}
