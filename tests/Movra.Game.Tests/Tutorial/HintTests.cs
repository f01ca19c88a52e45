using Movra.Engine.Preferences;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Tutorial;

public sealed class HintTests()
    : ServerTest(
        """{"group": {"gid": "1", "status": 5}, "lord": {"lv": 5}, "maincity": {"building_list": {"1": {"build_lv": 5}}}}""")
{
    private static UIMgr Screens => UIMgr.instance;

    [Fact]
    public void A_new_alliance_member_is_greeted_once_and_can_ask_for_directions_again()
    {
        EnterCityWithHints();
        Assert.Null(WeakGuideManager.getConfigByEvent("TaskOver", "GD_12"));
        // Expects no hint, because the hint for this task is only shown while trained soldiers wait in the barracks.
        Assert.Null(WeakGuideManager.getConfigByEvent("TaskOver", "GD_301"));
        Assert.Equal("UNION", ShowHintAndFindTarget("MG51"));
        UIStrongestUnion.Show();
        Tap(UIGuideDlg.Screen, "ui");
        Tap("WeakGuideDialogUI", "task_2");
        Assert.Null(ShowHintAndFindTarget("MG51"));
        Assert.Null(WeakGuideManager.getConfigByEvent("EnterView", "view_union"));
        Assert.Null(WeakGuideManager.getConfigByEvent("WeakGuideStepComplete", "MG53"));

        Tap(UIStrongestUnion.Screen, "BtnCampPos");
        Tap("WeakGuideDialogUI", "task_1");
        WaitFor(() => Screens.IsUIActive(UIWorldMap.Screen));
        Assert.False(Screens.IsUIActive(UIStrongestUnion.Screen));
    }

    [Fact]
    public void Hints_for_claimed_tasks_wait_until_other_screens_are_closed()
    {
        EnterCityWithHints();
        Game.guideMgr.TriggerGuide("TaskOver", "GD_2");
        Game.guideMgr.TriggerGuide("TaskOver", "GD_5");
        Screens.ShowUI("OtherUI");
        Host.Run(3);
        Assert.False(Screens.IsUIActive(UIGuideDlg.Screen));
        Screens.CloseUI("OtherUI");
        WaitFor(() => Screens.IsUIActive(UIGuideDlg.Screen));
        Screens.CloseUI(UIGuideDlg.Screen);
        WaitFor(() => Screens.IsUIActive(UIGuideDlg.Screen), 10);
    }

    [Fact]
    public void An_open_hint_is_not_covered_by_the_menu_of_a_building_that_a_task_leads_to()
    {
        var tasks = EnterCityWithHints().GetTaskController();
        var castleTask = ConfigManager.Table("task_growth").GetKeys().Select(tasks.GetTaskObj)
            .First(static task => task.target == "B1" && task.targetState > 5);
        TaskManager.instance.JumpGrowTask(castleTask);
        WeakGuideManager.excuteGuide(WeakGuideManager.GetGuideByID("MG30")!);
        Host.Run(3);
        Assert.True(Screens.IsUIActive(UIGuideDlg.Screen));
        Assert.False(Screens.IsUIActive(UICityMenu.Screen));

        Screens.CloseUI(UIGuideDlg.Screen);
        TaskManager.instance.JumpGrowTask(castleTask);
        WaitFor(() => Screens.IsUIActive(UICityMenu.Screen));
        Game.guideMgr.TriggerGuide("TaskOver", "GD_5");
        Host.Run(3);
        Assert.False(Screens.IsUIActive(UIGuideDlg.Screen));
    }

    [Fact]
    public void The_greeting_on_the_map_waits_if_a_task_leads_to_the_search()
    {
        EnterCityWithHints();
        TaskManager.instance.JumpDailyTask((int)TASK_SUB_TYPE.RESOURCE_MINING);
        WaitFor(() => Screens.IsUIActive(UISearchResPanel.Screen)
            && Screens.GetUI(UIWorldMap.Screen)!.Need<UIWorldMap>().m_isCastleShow);
        Host.Run(3);
        Assert.True(Screens.IsUIActive(UISearchResPanel.Screen));
        Assert.False(Screens.IsUIActive(UIGuideDlg.Screen));

        UIMain.ReturnToCity();
        WaitFor(() => !Screens.IsUIActive(UIWorldMap.Screen));
        UIWorldMap.Show(null);
        WaitFor(() => Screens.IsUIActive(UIGuideDlg.Screen));
    }

    [Fact]
    public void The_first_hint_in_order_whose_level_and_condition_fit_is_chosen()
    {
        Files.Add("config/guide_weak3D.json", """
            {
              "late": {"triggerEvent": ["E"], "sort": 9, "close_lv": 99},
              "fits": {"triggerEvent": ["E"], "sort": 5, "close_lv": 99},
              "outgrown": {"triggerEvent": ["E"], "sort": 1, "close_lv": 2},
              "early": {"triggerEvent": ["E"], "sort": 2, "open_lv": 90, "close_lv": 99},
              "unmet": {"triggerEvent": ["E"], "sort": 3, "close_lv": 99, "checkMethod": "unknown"},
              "other": {"triggerEvent": ["E"], "triggerParam": ["x"], "sort": 4, "close_lv": 99},
              "clean": {"action": "cleanGuide", "actionParam": ["fits"]}
            }
            """);
        EnterGame();
        Assert.Equal("fits", FindHint());
        WeakGuideManager.FinishWeakGuide(WeakGuideManager.GetGuideByID("fits"));
        Assert.Equal("late", FindHint());
        WeakGuideManager.excuteGuide(WeakGuideManager.GetGuideByID("clean"));
        Assert.Equal("fits", FindHint());

        static string? FindHint() => WeakGuideManager.getConfigByEvent("E", "")?.GetString("id");
    }

    [Fact]
    public void Each_lord_gets_a_hint_once_even_if_an_earlier_version_showed_it()
    {
        Files.Add("config/guide_weak3D.json", """{"hint": {"triggerEvent": ["E"], "close_lv": 99}}""");
        var properties = EnterGame().GetPropController();
        PreferenceStore.Current.SetInt($"{properties.GetString("lord.uid")}_weak_guide_hint", 1);
        foreach (var (registrationTime, isGuidedHere, isShown) in (ReadOnlySpan<(int, bool, bool)>)
            [(1, false, false), (2, true, true), (3, true, true), (2, true, false)])
        {
            properties.SetInt("reg_time", registrationTime);
            if (isGuidedHere)
                Game.guideMgr.AddCloseGuide("RecordId_5", false);
            Assert.Equal(isShown, WeakGuideManager.getConfigByEvent("E", "") != null);
            WeakGuideManager.setGuideFinish("hint");
        }
    }

    [Fact]
    public void A_persistent_hint_returns_until_the_player_follows_it()
    {
        NewPlayerData.Remove("group");
        EnterGame();
        Game.GotoState("City");
        WaitFor(() => Screens.IsUIActive("UIMainUI") && Screens.openingUILoadingCount == 0);
        Assert.Null(FindIdleHint());
        WeakGuideManager.setGuideFinish("MG50");
        Assert.Equal("MG56", FindIdleHint());

        foreach (var (tapped, nextHint) in (ReadOnlySpan<(string, string?)>)[("combatPower", "MG56"),
            ("UNION/Icon", null)])
        {
            Assert.Equal("UNION", ShowHintAndFindTarget("MG56"));
            PointerEvents.Current.ClickOn(Screens.GetUI("UIMainUI")!.Need<UIMain>().xSubObject(tapped));
            Assert.Equal(nextHint, FindIdleHint());
        }

        static string? FindIdleHint() => WeakGuideManager.getConfigByEvent("Idle", "")?.GetString("id");
    }

    [Fact]
    public void No_hint_leads_to_a_page_that_the_castle_has_not_unlocked()
    {
        var properties = EnterGame().GetPropController();
        properties.SetSubJsonTree("heroView.had.H2", properties.GetSubJsonTree("heroView.had.H21")!.Clone());
        foreach (var (castleLevel, expectedHint) in (ReadOnlySpan<(int, string?)>)[(1, null), (2, "MG22")])
        {
            properties.SetInt("maincity.building_list.1.build_lv", castleLevel);
            Assert.Equal(expectedHint, WeakGuideManager.getConfigByEvent("Idle", "")?.GetString("id"));
        }
    }

    /// <summary>Shows a hint and returns what its arrow points at, or null if a window covers the target.</summary>
    private string? ShowHintAndFindTarget(string hint)
    {
        ArrowManager.RemoveArrow();
        WeakGuideManager.excuteGuide(WeakGuideManager.GetGuideByID(hint));
        Host.Run(0.2f);
        return ArrowManager.GetNameArrowShow();
    }

    private void Tap(string screen, string widget)
    {
        WaitFor(() => Screens.IsUIActive(screen), 20);
        Host.Run(0.6f);
        PointerEvents.Current.ClickOn(Screens.GetUI(screen)!.Need(widget));
    }

    private SceneObject EnterCityWithHints()
    {
        var player = EnterGame();
        Game.guideMgr.InitGuide();
        Game.GotoState("City");
        WaitFor(() => Screens.IsUIActive("UIMainUI") && Screens.openingUILoadingCount == 0);
        return player;
    }
}
