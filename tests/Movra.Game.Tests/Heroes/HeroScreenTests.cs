/*
 * Operates the hero screens like a player and checks that labels, lists and animations agree with
 * the hero data behind them. Changes from outside arrive through server transactions, and tests
 * wait for them in the client's data before they read a label. Levelling is also tested by holding
 * the button down, for which a helper at the end of the class places the pointer itself. Some
 * tests need no purchase and set client data or fire events directly.
 */
using System.Text.Json.Nodes;
using Movra.Engine.Widgets;
using Movra.Game.Tests.Items;
using Movra.Server;

namespace Movra.Game.Tests.Heroes;

public sealed class HeroScreenTests() : PlayerTest("""
    {"maincity":{"building_list":{"1":{"build_lv":3}}},"user_info":{"score":{"D":500,"HEP":9000,"M":9000,"H_DUST":20}},
     "bagView":{"item_list":{"HEROS1":12},"hero_equip_new":{"a":{"id":"HEQ3_1","num":1,"exp":0}}}}
    """)
{
    private JsonTree Hero(string id) => Player.GetHeroController().GetHeroByID(id)!;

    [Fact]
    public void A_player_summons_levels_and_equips_a_hero()
    {
        // Taken before the summoning, so that the growth of the lord's power by the end can be
        // compared with the power shown for H4.
        var powerBefore = Store.GetInt("lord.sword");
        UIMgr.instance.ShowUI("UIMainUI");
        Click(Screen("UIMainUI").xSubObject("bottomList/HERO").Need("Icon"));
        Click(Screen("AllHeroListUI"), "NoActiveWidget/0/LockList/1");
        WaitFor(() => Store.GetSubJsonTree("heroView.had.H4") is not null);
        // The hero is in the data before his presentation can be closed, so the test waits
        // separately for the Close button to appear.
        WaitFor(() => Screen("ShowLotteryHeroUI").xSubObject("Close").ActiveSelf);
        Click(Screen("ShowLotteryHeroUI"), "Close");
        Click(Screen("AllHeroListUI"), "UnLockList/H4");

        var screen = Screen("HeroUI");
        // Checks the colour code together with the first digit of the 9000 HEP owned.
        Assert.StartsWith("[FFE5C4]9", screen.xLabel("condition_exp/value").Text);
        Click(screen, "UpgradeBtn");
        Click(Screen("HeroUI"), "WearEquipBtn");
        Click(Screen("HeroUI"), "btn_exSoul");
        Click(Screen("ExchangeHeroStoneUI"), "EnterBtn");
        WaitFor(() => !IsOpen("ExchangeHeroStoneUI"));

        Assert.Equal((2, "HEQ3_1"), (Hero("H4").GetInt("lv"), Hero("H4").GetString("military.pos_1.id")));
        Assert.Equal("10/10", screen.xLabel("btn_soul/name").Text);
        Assert.Equal($"{Store.GetInt("lord.sword") - powerBefore:N0}", screen.xLabel("hero_power/value").Text);
        Click(screen, "Close");
        // The list was opened before H4 gained his level and equipment, so it must have taken over
        // his new power by now.
        Assert.Equal(Hero("H4").GetInt("sword").ToString("N0"),
            Screen("AllHeroListUI").xLabel("H4/sword_g/value").Text);
    }

    [Fact]
    public void The_hero_list_shows_changes_of_the_players_coins()
    {
        UIAllHeroList.Show();
        // Keeps the label from before the change, so the open screen itself has to update it: 9000
        // - 8800 = 200.
        var coinsLabel = Screen("AllHeroListUI").xLabel("condition_money/value");
        InTransaction(static tx => tx.GetPlayer(1).TakeAndReportTotal("M", 8800));
        WaitFor(() => GetOwnedCount("M") == 200);
        Host.Run(0.1f);

        Assert.Equal("200", coinsLabel.Text);
    }

    [Fact]
    public void Heroes_who_arrive_together_are_presented_one_after_another()
    {
        InTransaction(static tx => tx.GetPlayer(1).Gain(new JsonObject { ["H8"] = 1, ["H9"] = 1, ["H10"] = 1 }));
        var names = new List<string>();
        // H11 arrives while H8 is being presented, and is expected next, ahead of the waiting H9
        // and H10. That makes four presentations in all.
        while (names.Count < 4)
        {
            WaitFor(() => IsOpen("ShowLotteryHeroUI") && Screen("ShowLotteryHeroUI").xSubObject("Close").ActiveSelf);
            names.Add(Markup.Strip(Screen("ShowLotteryHeroUI").xLabel("HeroName").Text));
            if (names.Count == 1)
            {
                InTransaction(static tx => tx.GetPlayer(1).Gain(new JsonObject { ["H11"] = 1 }));
                // Closing H8 before the client knows H11 would let H9 come next and make the order
                // depend on timing.
                WaitFor(() => Hero("H11") is not null);
            }
            Click(Screen("ShowLotteryHeroUI"), "Close");
            // Waits until the screen is gone or the next hero's presentation has hidden the button
            // again. Otherwise the next pass could read the same name twice.
            WaitFor(() => !IsOpen("ShowLotteryHeroUI") || !Screen("ShowLotteryHeroUI").xSubObject("Close").ActiveSelf);
        }
        Assert.Equal(
            ((string[])["H8", "H11", "H9", "H10"]).Select(static id => Localization.Get("hero_name_" + id)), names);
    }

    [Fact]
    public void Holding_the_upgrade_button_stops_for_confirmation_before_a_skill_rises()
    {
        // Level 11 raises a skill and uses up all 20 H_DUST, so holding the button must stop at
        // level 10 and ask. Nothing is spent on it until the player confirms.
        HoldUpgradeButton(() => IsOpen("HeroUpLvTipUI"));
        Assert.Equal(10, Hero("H21").GetInt("lv"));

        Click(Screen("HeroUpLvTipUI"), "enter");
        Screen("HeroUI");

        Assert.Equal(
            (11, 1, 0), (Hero("H21").GetInt("lv"), Hero("H21").GetInt("skills.H21_1"), GetOwnedCount("H_DUST")));
    }

    /// <summary>
    /// While the button is held, the label runs ahead of the server, here up to level 3. If the
    /// purchase is refused, both the data and the label must return to level 1.
    /// </summary>
    [Theory]
    [InlineData(false, 3)]
    [InlineData(true, 1)]
    public void Releasing_the_upgrade_button_buys_the_level_shown_unless_the_server_refuses(bool isRefused, int level)
    {
        if (isRefused)
            Faults.AddHttpFault("HeroAction.UpLv", new Fault.ErrorCode("msg_impossible_check"));

        var screen = HoldUpgradeButton(() =>
            UIMgr.instance.GetUI("HeroUI")!.GetWidget<Label>("cur_lv/value").Text == "3 / 20");
        // Leaves time for the server's answer to the purchase, which can still change the level
        // shown.
        Host.Run(0.4f);
        Screen("HeroUI");

        Assert.Equal((level, $"{level} / 20"), (Hero("H21").GetInt("lv"), screen.xLabel("cur_lv/value").Text));
    }

    [Fact]
    public void A_full_screen_that_replaces_a_heros_page_does_not_open_the_hero_list()
    {
        UIAllHeroList.Show();
        // Opens the page from the list, since closing such a page leads back there. Being replaced
        // by another full screen must not have that effect.
        Click(Screen("AllHeroListUI"), "UnLockList/H21");
        Screen("HeroUI");
        UIEmpty.Show();
        Assert.False(IsOpen("AllHeroListUI"));
    }

    [Fact]
    public void Soul_stones_promise_the_legion_skills_that_their_heroes_have()
    {
        // Starts from the rows of kuv_hero and compares thirty columns, sk6 to sk35, with the hero
        // of the same id. Heroes without a row there are not compared.
        foreach (var (id, row) in ConfigManager.Table("kuv_hero").SubTrees())
            for (var skill = 6; skill <= 35; skill++)
                Assert.Equal(ConfigManager.Row("hero", id).GetString($"sk{skill}"), row.GetString($"sk{skill}"));
    }

    [Fact]
    public void Star_and_breach_animations_run_to_their_end()
    {
        UIHero.Show("H21", null, true);
        var (screen, finishedAnimations) = (Screen("HeroUI"), 0);
        // Changes the star on the client before the events are fired. The level limit shown must
        // then be 23 instead of the 20 of a hero with one star.
        Player.GetHeroController().SetHeroStarData("H21", 2, 0);

        Player.FireEvent(CommonEventName.Show_Up_Star, JsonTree.Create("isShow", true));
        Player.FireEvent(CommonEventName.Show_Breach_Anim,
            JsonTree.Create("times", 2, "framesPerSecond", 20, "cb", (StdCallbackFunc)(() => finishedAnimations++)));
        Host.Run(2);

        // The callback must run once for the whole animation, although it is asked to play two
        // times. Both animated objects must be hidden again afterwards.
        Assert.Equal((1, "1 / 23"), (finishedAnimations, screen.xLabel("cur_lv/value").Text));
        Assert.False(screen.xSubObject("xingxing_piao").ActiveSelf || screen.xSubObject("anim_breach").ActiveSelf);
    }

    [Theory]
    [InlineData("HeroUI", "HeroName")]
    [InlineData("LegionInfoUI", "heroName")]
    [InlineData("HeroExhibitionUI", "title")]
    public void Arrows_cycle_through_the_list_of_heroes(string screenName, string labelName)
    {
        // With a single hero, both arrows lead back to H21. In the longer list H21 is last, so
        // next wraps round to H9, and previous wraps from there back to H21.
        foreach (var heroes in (string[][])[["H21"], ["H9", "H4", "H21"]])
        {
            // The hero and the list are passed under two names each, so that one call suits all
            // three screens.
            UIMgr.instance.ShowUI(screenName,
                JsonTree.Create("id", "H21", "heroId", "H21", "heroIds", heroes.ToList(), "m_heroIds", heroes.ToList()));
            foreach (var (arrow, hero) in ((string, string)[])[("nextHeroBtn", heroes[0]), ("preHeroBtn", "H21")])
            {
                Click(Screen(screenName), arrow);
                Assert.Equal(Localization.Get("hero_name_" + hero),
                    Markup.Strip(Screen(screenName).xLabel(labelName).Text));
            }
        }
    }

    [Fact]
    public void Hero_widgets_show_a_heros_data()
    {
        var (card, figure, portrait) =
            (CreateWidget<XHeroView>("heroview"), CreateWidget<XHeroPreviewer>("heropreviewer"),
                CreateWidget<XHeroHead2>("herohead2"));
        // The values are set before the widgets receive the hero, so they are there when the
        // widgets first display him.
        var hero = Hero("H21");
        (hero["star"], hero["sub_quality"], hero["march"], figure.show_captain) = (3, 2, 1, true);

        (card.hero, figure.hero) = (hero, hero);
        portrait.SetHead(hero, isUnlock: false);

        Assert.Equal((Localization.Get("hero_name_H21"), Localization.Get("hero_quality_1") + "+2", 3),
            (card.xLabel("HeroName").Text, card.xLabel("HeroQuality").Text, card.xWidget<XList>("Star").count));
        // The captain's suffix is expected here because the hero has march set and show_captain is
        // on.
        Assert.Equal($"Lv.1({Localization.Get("s_captain")})", figure.heroLevel!.Text);
        Assert.Equal((false, true), (portrait.LvBg!.ActiveSelf, portrait.LordState!.Object.ActiveSelf));

        // Creates the widget from its template directly under the desktop root, so no screen has
        // to be opened around it.
        static T CreateWidget<T>(string name) where T : class =>
            GlobalManager.CreateTemplate(UIMgr.desktopRoot, "UI/parts/" + name)!.Need<T>();
    }

    /// <summary>
    /// Opens H21's page, holds the upgrade button until the condition is met and then releases it.
    /// The condition is polled with the button down, so it must be something that holding brings
    /// about.
    /// </summary>
    private XUI HoldUpgradeButton(Func<bool> condition)
    {
        UIHero.Show("H21", null, true);
        var screen = Screen("HeroUI");
        var (camera, vertices) = (GlobalManager.uiCamera, screen.xWidget<Widget>("UpgradeBtn").WorldCorners);
        // The middle between two opposite corners is the button's centre. The viewport position is
        // a fraction of the screen, so it is multiplied by the camera's size in pixels: 0.5 of a
        // width of 1000 gives 500.
        var point = camera.WorldToViewport((vertices[0] + vertices[2]) / 2);
        PointerEvents.Current.Move(new(point.X * camera.PixelWidth, point.Y * camera.PixelHeight));
        PointerEvents.Current.Press();
        WaitFor(condition);
        PointerEvents.Current.Release();
        return screen;
    }
}
