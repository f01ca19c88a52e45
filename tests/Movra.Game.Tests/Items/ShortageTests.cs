using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Items;

/// <summary>Tests what happens if a player can't afford something: he sees a message or an offer.</summary>
public sealed class ShortageTests() : PlayerTest("""
    {"user_info":{"score":{"D":0,"G":0,"W":0,"S":0,"R":0,"I":0}},"maincity":{"building_list":{"1":{"build_lv":6}}},
     "soldier_list":{"S1":{"soldier_id":"S1","sum":100,"curnum":40,"hurt":60}}}
    """)
{
    [Fact]
    public void A_treatment_that_is_too_expensive_leads_to_an_offer_of_the_resource()
    {
        UIHospitalCureSoldier.Show(Player.GetZubCityController().GetBuildIduById("B17"));
        Click(Screen("HospitalCureSoldierUI"), "TreatBtn");
        Answer("mail_function_364", "word_ok");
        Screen("UseResourceItemsUI");
    }

    [Fact]
    public void Only_a_message_appears_where_nothing_can_be_offered()
    {
        UITransportResources.Show([], null);
        AssertMessage("transport_needs_institute");
        Assert.False(IsOpen("TransportResourcesUI"));

        UIDarknessActivityMerge.Show("LURE3");
        Click(Screen("DarknessActivityMergeUI"), "btn_merge");
        AssertMessage("bk_tips4");

        UIStoneShopTipBox.Show("", 5, null);
        Click(Screen("StoneShopTipBoxUI"), "buy_btn");
        AssertMessage("msg_code_2");

        UIUseItem.Show("GEM1_2", 3, _ => { }, 0);
        Click(Screen("UseItemUI"), "UseItem");
        AssertMessage(Shortage.GetNotEnoughMessage("GEM1_2"));

        Player.Need<GemController>().GemCompose(4, "GEM1_1", null, true);
        AssertMessage(Shortage.GetNotEnoughMessage("GEM1_1"));

        UIMysteryStoreShop.Show("DecomposeShop");
        Click(Screen("MysteryStoreShopUI").xSubObject("DecomposeInfo")
            .NeedInChildren<XList>()[0].Object.Need("buy_btn"));
        AssertMessage(Shortage.GetNotEnoughMessage("MP"));

        void AssertMessage(string message)
        {
            WaitFor(() => UIMgr.instance.GetUI("AutoHiddenMessageUI")?.GetComponentsInChildren<Label>()
                .Any(label => label.Text == Localization.Get(message)) == true);
            Assert.False(IsOpen("MessageBox"));
        }
    }
}
