using Movra.Engine.Widgets;
using Movra.Game.Tests.Events;

namespace Movra.Game.Tests.Heroes;

/// <summary>Tests how a player makes a medal for a task and gives it to a hero.</summary>
public sealed class MedalTests() : EventTest($$"""
    {"reg_time": {{DateTimeOffset.UtcNow.ToUnixTimeSeconds() - 2 * 86400}}, "bagView": {"item_list": {"MEDAL1": 4, "MEDAL2": null} } }
    """)
{
    [Fact]
    public void A_task_leads_to_making_a_medal_that_strengthens_the_hero_who_wears_it()
    {
        EnterGame();
        UIMain.Show(false);
        Host.Run(0.5f);
        OpenTasks();
        TapMedalTask();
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
        TapMedalTask();
        Assert.Equal(1, Store.GetInt("sevenTaskView1.tast_get_info.3.8"));
        Tap(UICelebration.Screen, "Close");

        UIHero.Show("H21", null, true);
        var attributesBefore = GetAttributes();
        Tap("HeroUI", "Medal");
        Tap("HeroInstallEquipUI", "InstallBtn");
        Tap("HeroInstallEquipUI", "Close1");
        Assert.Equal((attributesBefore.Attack + 30, attributesBefore.Life + 600), GetAttributes());
        AssertServerAgrees();

        // A player who uses a medal from the bag has to choose a hero next.
        GlobalManager.main_actor!.GetZubItemController().bagUseItem("MEDAL1", 0, null);
        Tap("HeroInstallEquipUI", "InstallBtn");
        Assert.True(UIMgr.instance.IsUIActive("AllHeroListUI"));

        // For a missing medal, the game offers campaign stages that the player hasn't won yet, and the shop.
        UIMilitaryItemCompound.Show("", "MEDAL2", HeroController.MedalSlot);
        Tap("MilitaryItemCompoundUI", "list/0/vb");
        var sources = UIMgr.instance.GetUI("MilitaryItemCompoundUI1")!.GetWidget<XList>("SourceContent/list");
        Assert.Equal(
            ["barrier_name_BR3_5", "barrier_name_BR3_10",
                EquipController.GetItemSellPrice("MEDAL1")!.GetString("D_purchase")],
            sources.Select(static row => row.Object.GetWidget<Label>("ChapterName").Text));
        Tap("MilitaryItemCompoundUI1", "list/2");
        Assert.True(UIMgr.instance.IsUIActive("BuyItemsUI"));
    }

    private static (float Attack, float Life) GetAttributes() =>
        GlobalManager.main_actor!.GetHeroController().GetHeroByID("H21")!.GetSubJsonTree("n_cp") is { } attributes
            ? (attributes.GetFloat("attack"), attributes.GetFloat("max_hp")) : default;

    private void OpenTasks()
    {
        Tap("UIMainUI", "CELEBRATION/Icon");
        OpenTab(UICelebration.Screen, "SevenDay");
    }

    /// <summary>Taps the button of the task that asks for a medal, on the open page of the seven-day tasks.</summary>
    private void TapMedalTask()
    {
        var screen = UIMgr.instance.GetUI(UISevenDayTask.Screen)!;
        var (index, row) = screen.GetWidget<XList>("ScrollView/list").Index()
            .First(static row => row.Item.Object.GetWidget<Label>("buyDesc")
                .Text.StartsWith(Localization.Get("seven_task_medal").Split('{')[0], StringComparison.Ordinal));
        screen.GetWidget<ScrollView>("ScrollView").Show(row.Object, instant: true);
        Tap(UISevenDayTask.Screen, $"list/{index}/TakeBtn");
    }
}
