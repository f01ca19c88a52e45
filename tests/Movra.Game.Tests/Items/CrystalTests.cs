using Movra.Engine;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Items;

/// <summary>Crystals on a real server.</summary>
public sealed class CrystalTests() : ServerTest("""
    {"bagView":{"item_list":{"CSL1_1":9,"CSL1_3":1,"CSL2_1":3}},"maincity":{"building_list":{"1":{"build_lv":8}}},"crystal":["CSL1_2","",""]}
    """)
{
    [Fact]
    public void Crystals_are_set_and_composed_and_red_points_tell_when()
    {
        var player = EnterGame();
        var (crystals, items, marks) = (player.GetComponent<TreasureController>()!, player.GetZubItemController()!, player.GetGuideController()!);
        WaitFor(() => marks.IsNeedHandle("crystal.0"));
        Assert.True(marks.IsNeedHandle("crystal.canCompound"));
        // The castle opens the third kind later.
        Assert.Equal((true, false), (marks.IsNeedHandle("crystal.1"), marks.IsNeedHandle("crystal.2")));

        crystals.CrystalSet("CSL1_3", null);
        WaitFor(() => crystals.Crystals[0] == "CSL1_3" && !marks.IsNeedHandle("crystal.0"));
        Assert.Equal((0, 1), (items.GetItemCount("CSL1_3"), items.GetItemCount("CSL1_2")));

        UISynthesis.Show("CSL1_1", 9);
        WaitFor(() => UIMgr.instance.GetUI("SynthesisUI") is { } go && go.GetComponent<UISynthesis>()!.IsInitOver());
        Host.Run(0.3f);
        var screen = UIMgr.instance.GetUI("SynthesisUI")!.GetComponent<UISynthesis>()!;
        Assert.Equal((2, 1, 2), (int.Parse(screen.xLabel("NumBtnDrag/num")!.Text), screen.ClampNum(0), screen.ClampNum(50)));
        PointerEvents.Current.ClickOn(screen.xSubObject("SyntheticBtn")!);
        WaitFor(() => items.GetItemCount("CSL1_1") == 1);
        Assert.Equal(3, items.GetItemCount("CSL1_2"));
        WaitFor(() => !marks.IsNeedHandle("crystal.canCompound"));
    }

    [Fact]
    public void A_locked_kind_is_refused_and_the_page_stays()
    {
        var player = EnterGame();
        UIMgr.instance.ShowUI("TreasureUI", JsonTree.Empty);
        WaitFor(() => UIMgr.instance.GetUI("TreasureUI") is { } go && go.GetComponent<XUI>()!.IsInitOver());
        var tabs = UIMgr.instance.GetUI("TreasureUI")!.GetComponent<XUI>()!.xWidget<UIToggleEx>("Toggle")!;
        tabs.SetTab("venery");
        Assert.Equal("justice", tabs.currentTab!.Name);
        Assert.True(UIMgr.instance.IsUIActive("AutoHiddenMessageUI"));
    }
}
