using Movra.Engine.Widgets;
using Movra.Game.Tests.Events;

namespace Movra.Game.Tests.Heroes;

/// <summary>Medals from the task that asks for one to the hero who wears it.</summary>
public sealed class MedalTests() : EventTest($$"""
    {"reg_time": {{DateTimeOffset.UtcNow.ToUnixTimeSeconds() - 2 * 86400}}, "bagView": {"item_list": {"MEDAL1": 4, "MEDAL2": null} } }
    """)
{
    [Fact]
    public void A_task_leads_to_making_one_and_a_hero_wears_it_for_what_its_tip_promises()
    {
        EnterGame();
        UIMain.Show(false);
        Host.Run(0.5f);
        OpenTasks();
        TapTask();
        Tap("AllHeroListUI", "UnLockList/H21");
        Tap("HeroUI", "Medal");
        Tap("HeroInstallEquipUI", "Medals/1/vb");
        Tap("HeroInstallEquipUI", "CompoundBtn");
        Tap("MilitaryItemCompoundUI", "CompoundBtn");
        Assert.Equal((1, 1), (Store.GetInt("bagView.item_list.MEDAL1"), Store.GetInt("bagView.item_list.MEDAL2")));
        Tap("MilitaryItemCompoundUI", "Close");
        Tap("HeroInstallEquipUI", "Close1");
        Tap("HeroUI", "Close");
        Tap("AllHeroListUI", "Close");
        OpenTasks();
        TapTask();
        Assert.Equal(1, Store.GetInt("sevenTaskView1.tast_get_info.3.8"));
        Tap(UICelebration.Screen, "Close");

        UIHero.Show("H21", null, true);
        var before = Attributes();
        Tap("HeroUI", "Medal");
        Tap("HeroInstallEquipUI", "InstallBtn");
        Tap("HeroInstallEquipUI", "Close1");
        Assert.Equal((before.Attack + 30, before.Life + 600), Attributes());
        AssertServerAgrees();

        // From the bag, the player chooses the hero next.
        GlobalManager.main_actor!.GetZubItemController().bagUseItem("MEDAL1", 0, null);
        Tap("HeroInstallEquipUI", "InstallBtn");
        Assert.True(UIMgr.instance.IsUIActive("AllHeroListUI"));

        // What is missing is found in levels that are still to win, or bought.
        UIMilitaryItemCompound.Show("", "MEDAL2", HeroController.MedalSlot);
        Tap("MilitaryItemCompoundUI", "list/0/vb");
        var ways = UIMgr.instance.GetUI("MilitaryItemCompoundUI1")!.GetWidget<XList>("SourceContent/list");
        Assert.Equal(
            ["barrier_name_BR3_5", "barrier_name_BR3_10",
                EquipController.GetItemSellPrice("MEDAL1")!.GetString("D_purchase")],
            ways.Select(static row => row.Object.GetWidget<Label>("ChapterName").Text));
        Tap("MilitaryItemCompoundUI1", "list/2");
        Assert.True(UIMgr.instance.IsUIActive("BuyItemsUI"));
    }

    private static (float Attack, float Life) Attributes() =>
        GlobalManager.main_actor!.GetHeroController().GetHeroByID("H21")!.GetSubJsonTree("n_cp") is { } now
            ? (now.GetFloat("attack"), now.GetFloat("max_hp")) : default;

    private void OpenTasks()
    {
        Tap("UIMainUI", "CELEBRATION/Icon");
        Tab(UICelebration.Screen, "SevenDay");
    }

    /// <summary>The button beside the task for a medal, on the day that is open.</summary>
    private void TapTask()
    {
        var screen = UIMgr.instance.GetUI(UISevenDayTask.Screen)!;
        var (index, row) = screen.GetWidget<XList>("ScrollView/list").Index()
            .First(static row => row.Item.Object.GetWidget<Label>("buyDesc")
                .Text.StartsWith(Localization.Get("seven_task_medal").Split('{')[0], StringComparison.Ordinal));
        screen.GetWidget<ScrollView>("ScrollView").Show(row.Object, instant: true);
        Tap(UISevenDayTask.Screen, $"list/{index}/TakeBtn");
    }
}
