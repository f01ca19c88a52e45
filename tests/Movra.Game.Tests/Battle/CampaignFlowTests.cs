/*
 * Plays the campaign the way a user does: each test opens the map or a level's details, taps named
 * widgets, lets simulated time run and then checks screens, levels and player data. Tap waits
 * until a widget can be clicked, and FightUntil drives frames until a given screen appears. Server
 * data and faults must be prepared before the login or tap that depends on them.
 * AssertServerAgrees ends several tests by comparing the client's stored data with fresh server
 * replies.
 */
using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.Battle;

/// <summary>Tests the campaign by tapping through its screens, on a real server.</summary>
public sealed class CampaignFlowTests() : ServerTest("""{"bagView":{"item_list":{"BS1":5}}}""", stage: "mid")
{
    private const string VictoryScreen = UILevelCombatSuccess.Screen;

    private static UIMgr Screens => UIMgr.instance;

    private static MainlineController Campaign => GlobalManager.main_actor!.GetMainlineController();

    [Fact]
    public void A_player_wins_a_level_watches_it_again_and_loses_the_next()
    {
        OpenMap();
        // Read before the fight, because a victory moves the latest level on; the level just won
        // is then the current one.
        var level = Campaign.GetLatestLevel();
        Tap(UILevel.Screen, "battleBtn");
        foreach (var button in (string[])["H21", "H1", "H2", "H4", "H6", "OK"])
            Tap(UIDupTeam.Screen, button);
        // The battle loads while the application is hidden. Running on for 10 must leave the tick
        // count at 0, so the fight waits for the player to return.
        Host.Application.SetVisible(false);
        WaitFor(() => Game.isBattleStart);
        Host.Run(10);
        Assert.Equal(0, Game.currentBattleState!.tickCount);
        Host.Application.SetVisible(true);
        Tap("CombatUI", "TimeScale");
        Tap("CombatUI", "AutoBattle");
        Tap("CombatUI", "PauseBtn");
        // Taken while paused. The next Tap lets at least 0.4 of time pass before it clicks, so an
        // equal count afterwards proves that the pause holds. The chosen time scale must survive
        // the pause too.
        var tickBeforePause = Game.currentBattleState!.tickCount;
        Tap("BattlePauseUI", "ContinueBtn");
        Assert.Equal((tickBeforePause, GameValue.Time_Scale_2), (Game.currentBattleState.tickCount, Time.Scale));
        // Coming back after the night finds the fight paused, which is why ContinueBtn has to be
        // tapped again.
        SleepForANight();
        Tap("BattlePauseUI", "ContinueBtn");
        FightUntil(VictoryScreen);
        var heroStats = CombatStatMgr.instance.GetCombatStat().GetJson("1.hero");
        Assert.Equal(level, Campaign.GetCurrentLevel());

        Tap(VictoryScreen, "Playback");
        Tap("CombatStatUI", "Playback");
        // FightUntil returns as soon as the victory screen is active, so the playback must be seen
        // running first; a screen left from the fight could otherwise end the wait.
        WaitFor(() => Screens.IsUIActive("PlaybackCombatUI"));
        FightUntil(VictoryScreen);
        Assert.Equal(heroStats, CombatStatMgr.instance.GetCombatStat().GetJson("1.hero"));
        Tap(VictoryScreen, "OK");
        WaitFor(() => Screens.IsUIActive(UILevel.Screen));
        var diamonds = GlobalManager.main_actor!.GetMainActorController().diamond;
        // The widget named combatPower shows the diamonds here. Its text may group digits with
        // commas, so 12,345 is compared as 12345.
        var diamondLabel = Screens.GetUI(UILevel.Screen)!.Need("LordMainInfo").GetWidget<Label>("diamond/combatPower");
        Assert.Equal($"{diamonds}", diamondLabel.Text.Replace(",", ""));

        // Strengthens the enemy so that the team that has just won now loses. It has to be merged
        // before the fight starts.
        Campaign.levelDebugWaveFactor.Merge(JsonTree.Create("attack", 900, "max_hp", 900));
        Tap(UILevel.Screen, "battleBtn");
        // No hero is tapped this time: the team of the first fight is still selected.
        Tap(UIDupTeam.Screen, "SkipBattle");
        FightUntil(UILevelCombatFail.Screen);
        Tap(UILevelCombatFail.Screen, "Close");
        Tap(UILevel.Screen, "Close");
        WaitFor(() => Screens.IsUIActive("UIMainUI"));
        Assert.Equal(level, Campaign.GetCurrentLevel());
        Assert.Null(GlobalManager.mainCamera!.Target);
        AssertServerAgrees();
    }

    [Fact]
    public void A_player_collects_idle_rewards_sweeps_a_level_and_wins_its_elite_form()
    {
        OpenMap();
        var (bag, currentLevel) = (GlobalManager.main_actor!.GetZubItemController(), Campaign.GetCurrentLevel());
        var crystals = bag.GetAllKindsItemCount("M");
        // With a guide hero set, an arrow must point to battleBtn once the idle rewards are taken
        // and their screen has closed.
        WeakGuideManager._guideHero = JsonTree.Create("heroId", "H1");
        Tap(UILevel.Screen, "baoxiang");
        Tap("HangupUI", "takeBtn");
        WaitFor(() => !Screens.IsUIActive("HangupUI"));
        Host.Run(4);
        Assert.Equal("battleBtn", ArrowManager.GetNameArrowShow());
        Assert.True(bag.GetAllKindsItemCount("M") > crystals);
        Assert.False(Screens.GetUI(UILevel.Screen)!.Need("MiJingRoot/big").ActiveSelf);
        Tap(UILevel.Screen, "quickHangupBtn");
        Tap("QuickHangupUI", "takeBtn");
        Tap("QuickHangupRewardsUI", "takeBtn");
        Tap("QuickHangupUI", "Close");

        Tap(UILevel.Screen, "ChapterPoints/9");
        Tap("LevelInfoUI", "SweepBtn");
        Tap("SweepsLevelRewardUI", "Close");
        Tap("LevelInfoUI", "Pre");
        Tap("LevelInfoUI", "BossChest");
        // Together with the tap before the chest, this goes nine steps back from the level opened
        // on the map. FormBtn then switches to the elite form.
        for (var i = 0; i < 8; i++)
            Tap("LevelInfoUI", "Pre");
        Tap("LevelInfoUI", "FormBtn");
        Tap("LevelInfoUI", "BattleBtn");
        foreach (var button in (string[])["H21", "H1", "H2", "H4", "OK"])
            Tap("AdjustTeamUI", button);
        FightUntil(VictoryScreen);
        Assert.Equal(currentLevel, Campaign.GetCurrentLevel());
        AssertServerAgrees();
    }

    [Fact]
    public void A_player_without_stamina_buys_some_on_the_way_into_the_fight()
    {
        EnterGame();
        // Lowers the stamina on the server by the full maximum, so that the sweep needs a purchase
        // first.
        InTransaction(tx => tx.GetPlayer(1).ChangeStamina(-MainActorController.MaxStamina));
        OpenMap();
        Tap(UILevel.Screen, "ChapterPoints/9");
        Tap("LevelInfoUI", "AddStamina");
        Tap("UseStaminaUI", "offers/1/BuyBtn");
        WaitFor(() => GlobalManager.main_actor!.GetMainActorController().stamina > 0);
        Tap("UseStaminaUI", "Close");
        Tap("LevelInfoUI", "SweepBtn");
        Tap("SweepsLevelRewardUI", "Close");
        AssertServerAgrees();
    }

    [Fact]
    public void Levels_can_be_repeated_while_the_next_chapter_is_locked()
    {
        SignIn();
        // Set between SignIn and the EnterGame inside OpenMap, so the game starts with this
        // progress already stored.
        foreach (var (key, value) in (ValueTuple<string, string>[])[("dungeon", "BR5_10"), ("chapter", "CP5")])
            InTransaction(tx => tx.GetPlayer(1).Data.Set("dungeonView." + key, value));
        OpenMap();
        // The locked chapter must not take the player off the map: the next tap waits for a widget
        // on it.
        Tap(UILevel.Screen, "battleBtn");
        Tap(UILevel.Screen, "ChapterPoints/9");
        WaitFor(() => Screens.IsUIActive("LevelInfoUI"));
    }

    [Fact]
    public void The_next_level_costs_no_stamina_and_its_details_return_after_a_defeat()
    {
        EnterGame();
        // With the stamina taken away, the fight below can only start if the next level is free.
        InTransaction(tx => tx.GetPlayer(1).ChangeStamina(-MainActorController.MaxStamina));
        var level = Campaign.GetLatestLevel();
        UILevelInfo.Show("", level);
        Campaign.levelDebugWaveFactor.Merge(JsonTree.Create("attack", 900, "max_hp", 900));
        Tap("LevelInfoUI", "BattleBtn");
        foreach (var button in (string[])["H21", "OK"])
            Tap("AdjustTeamUI", button);
        FightUntil(UILevelCombatFail.Screen);
        Screens.GetUI(UILevelCombatFail.Screen)!.Need<UILevelCombatFail>().RetureFormationView();
        WaitFor(() => Screens.IsUIActive("LevelInfoUI"));
        Assert.Contains(Screens.GetUI("LevelInfoUI")!.Need("rewards").GetComponentsInChildren<XZubViewBox>(),
            static box => box.m_itemId == MainlineController.SweepTicket);
    }

    [Fact]
    public void The_victory_that_earns_a_puzzle_opens_it_over_the_map()
    {
        OpenMap();
        // The second team is empty because the five heroes of the first fight stay selected; only
        // SkipBattle is tapped then.
        foreach (var team in (string[][])[["H21", "H1", "H2", "H4", "H6"], []])
        {
            Tap(UILevel.Screen, "battleBtn");
            foreach (var button in team.Append("SkipBattle"))
                Tap(UIDupTeam.Screen, button);
            FightUntil(VictoryScreen);
            Tap(VictoryScreen, "OK");
        }
        WaitFor(() => Screens.IsUIActive("PhyGame_4UI") && Screens.IsUIActive(UILevel.Screen));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_puzzle_returns_after_another_victory_unless_its_reward_has_been_taken(bool isRewardTaken)
    {
        SignIn();
        // Sent before EnterGame, so the client learns on entering that the reward is gone.
        if (isRewardTaken)
            Request("FeedAction.getJiemiReward", "index", 1);
        EnterGame();
        UILevelInfo.Show("", "BR2_1");
        Tap("LevelInfoUI", "BattleBtn");
        foreach (var button in (string[])["H21", "H1", "H2", "H4", "OK"])
            Tap("AdjustTeamUI", button);
        FightUntil(VictoryScreen);
        Tap(VictoryScreen, "OK");
        WaitFor(() => Screens.IsUIActive(UILevel.Screen));
        // Gives the puzzle time to open. Without this, the case that expects no puzzle could pass
        // too early.
        Host.Run(2);
        Assert.Equal(!isRewardTaken, Screens.IsUIActive("PhyGame_1UI"));
    }

    [Fact]
    public void A_victory_counts_although_its_reply_is_lost()
    {
        OpenMap();
        var nextLevel = MainlineController.GetLevelCfg(Campaign.GetLatestLevel())!.GetString("next_id");
        Tap(UILevel.Screen, "battleBtn");
        // Three replies in a row are lost, after which the client shows CommonTipUI. The server
        // has still counted the victory, as the checks at the end show.
        Faults.AddHttpFault("AttackAction.attack1", new Fault.LostReply(), times: 3);
        foreach (var button in (string[])["H21", "H1", "H2", "H4", "H6", "SkipBattle"])
            Tap(UIDupTeam.Screen, button);
        FightUntil("CommonTipUI");
        Tap("CommonTipUI", "Close");
        Tap(VictoryScreen, "OK");
        WaitFor(() => Screens.IsUIActive(UILevel.Screen));
        Assert.Equal(nextLevel, Campaign.GetLatestLevel());
        AssertServerAgrees();
    }

    [Fact]
    public void A_login_elsewhere_during_a_fight_leads_back_to_the_title_screen()
    {
        UserPlatformMgr.instance.currentLoginAdapter = new MobilePlatformAdapter();
        OpenMap();
        Tap(UILevel.Screen, "battleBtn");
        Faults.AddHttpFault("AttackAction.attack1", new Fault.ErrorCode("err_code_3"));
        foreach (var button in (string[])["H21", "H1", "H2", "H4", "H6", "SkipBattle"])
            Tap(UIDupTeam.Screen, button);
        FightUntil("CommonTipUI");
        Tap("CommonTipUI", "Close");
        WaitFor(() => Screens.IsUIActive("PlatformLoginUI"));
        // Leaves time for a late MessageBox, which must not appear over the login screen.
        Host.Run(1);
        Assert.False(Screens.IsUIActive("MessageBox"));
        Assert.Equal("Empty", Game.currentScene.GetString("scene_name"));
    }

    [Fact]
    public void The_skill_preview_uses_a_skill_adds_a_hero_and_can_be_closed()
    {
        const string BattleScreen = "SkillPreviewCombatUI";
        EnterGame().GetSkillController().OnStartCombat(["H1", "H2"], ["H1", "H2"]);
        Tap(BattleScreen, "Hero1Skills/1");
        Tap(BattleScreen, "SkillBtnList/4");
        Tap("SelectHeroUI", "HeroList/3");
        WaitFor(() => Game.currentBattleState is { isStartOK: true, aPlayerFormation.Count: 3 });
        Tap(BattleScreen, "PauseBtn");
        Tap("BattlePauseUI", "ExitBtn");
        WaitFor(() => Screens.IsUIActive("UIMainUI"));
        AssertServerAgrees();
    }

    private void OpenMap()
    {
        EnterGame();
        UIMain.Show(false);
        Tap("UIMainUI", "BARRIERALL/Icon");
    }

    /// <summary>
    /// Moves the clock by 8 × 3600 = 28800 seconds while the application is hidden.
    /// </summary>
    private void SleepForANight()
    {
        Host.Application.SetVisible(false);
        Host.Clock.Skip(8 * 3600);
        Host.Application.SetVisible(true);
    }

    /// <summary>
    /// The condition advances the host itself, by one frame of 0.2 per check, before it looks for
    /// the screen. Any screen can end the wait, also an error message.
    /// </summary>
    private void FightUntil(string resultScreen) => WaitFor(() =>
    {
        Host.RunFrame(0.2f);
        return Screens.IsUIActive(resultScreen);
    });

    /// <summary>
    /// Clicks a widget once a player could: its screen is open, it is active together with its
    /// parents, no request is running and no loading screen is shown. The wait has a limit of 30.
    /// </summary>
    private void Tap(string screen, string widget)
    {
        WaitFor(() =>
            Screens.IsUIActive(screen) && Screens.GetUI(screen)!.FindDeep(widget) is { ActiveInHierarchy: true }
                && !GlobalManager.requestMgr.isBusy && !Screens.IsUIActive("CloudLoadingUI")
                && !Screens.IsUIActive("SceneLoadingUI"), 30);
        Host.Run(0.4f);
        // A level-up can open this screen even during the wait above, so it is closed right before
        // the click.
        Screens.CloseUI("LordLevelUpUI");
        PointerEvents.Current.ClickOn(Screens.GetUI(screen)!.Need(widget));
    }

    /// <summary>
    /// Compares the client's stored data with two fresh server replies, merged into one tree. An
    /// error or exception in the log fails it as well, so a test that expects one cannot call it.
    /// </summary>
    private void AssertServerAgrees()
    {
        var (store, server) =
            (GlobalManager.main_actor!.GetPropController().m_jsonTree, Request("IndexAction.run").res);
        server.Merge(Request("CombienAction.run").res);
        foreach (var path in (string[])["user_info.score", "bagView.item_list"])
            Assert.Equal(ListAmounts(server, path), ListAmounts(store, path));
        Assert.Equal(server.GetInt("lord.exp"), store.GetInt("lord.exp"));
        Assert.All(Logged, line =>
            Assert.True(line.Kind is not (LogSeverity.Error or LogSeverity.Exception), line.Text));

        // Sorts the ids, so the order of keys in either tree does not matter; an item BS1 with 5
        // pieces becomes "BS1 5".
        static IEnumerable<string> ListAmounts(JsonTree tree, string path) =>
            tree.GetSubJsonTree(path)!.GetKeys().Order().Select(id => $"{id} {tree.GetInt64($"{path}.{id}")}");
    }
}
