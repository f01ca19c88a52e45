/*
 * Drives the main screen through the player's data and reads the result from its widgets. A test
 * adds its configuration files first, then calls OpenMainScreen, and then changes the store,
 * dispatches a server message, fires an event or lets time pass. End times are given relative to
 * Now, so Advance can carry a test across them. Where an update isn't immediate, the host has to
 * run before the assertion. Several tests add their own feature table, because the buttons of the
 * areas come from it.
 */
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Hud;

/// <summary>Tests what the main screen shows, and that it updates when the player's data changes.</summary>
public sealed class MainScreenTests : MainScreenTest
{
    [Fact]
    public void The_main_screen_shows_the_players_resources_and_their_changes()
    {
        OpenMainScreen();
        Assert.Equal("1,250", TextOf("Resources/D/combatPower"));
        Assert.Equal("5", TextOf("Level"));

        Store.UpdatePropertySet(
            new JsonTree { ["user_info.score.D"] = 99, ["user_info.score.W"] = 120, ["lord.lv"] = 6 });

        Assert.Equal("99", TextOf("Resources/D/combatPower"));
        Assert.Equal("120", TextOf("Resources/W"));
        Assert.Equal("6", TextOf("Level"));

        // The energy is dated now, so no elapsed time can alter it, and a fill of 0.25 is 25 out
        // of 100.
        Store.UpdatePropertySet(new JsonTree { ["a_power"] = 25, ["last_energy"] = 25, ["last_energy_time"] = Now });
        Assert.Equal(0.25f, Main.xWidget<Sprite>("Rage/Foreground").FillAmount);

        Player.GetGuideController().SetHandleState("Recharge", true);
        Assert.True(Main.xSubObject("Resources/D/point").ActiveSelf);
    }

    [Fact]
    public void Hidden_areas_show_the_latest_data_when_they_appear_again()
    {
        OpenMainScreen();
        SetAreasShown(false);
        // A new message must not bring the hidden chat area back.
        Player.FireEvent("new_chat", JsonTree.Empty);
        Assert.False(Main.xSubObject("chat_area").ActiveSelf);
        // This change and the next happen while the areas are hidden, so they can only show up if
        // the areas refresh when they return.
        Store.SetInt("user_info.score.W", 120);
        Player.GetGuideController().SetHandleState("hero", true);
        SetAreasShown(true);
        Assert.Equal("120", TextOf("Resources/W"));
        Assert.True(Main.xSubObject("bottomList/HERO/point").ActiveSelf);
        Assert.True(Main.xSubObject("chat_area").ActiveSelf);

        void SetAreasShown(bool areShown) => Player.FireEvent(CommonEventName.UpdateMainUIViewState,
            JsonTree.Create("top", areShown, "bottom", areShown));
    }

    [Fact]
    public void The_main_screen_lists_each_busy_builder_or_else_one_idle_builder()
    {
        OpenMainScreen();
        // These tests load no text for this key, so the label shows the key itself, here that of
        // an idle builder.
        Assert.Equal(["Maincity_252"], GetQueueTexts());

        // The third entry names building 99, which the player doesn't have, so it gets no line.
        // The other two replace the line of the idle builder.
        Store.UpdatePropertySet(new JsonTree
        {
            ["maincity.queue"] = JsonTree.Parse($$$"""
                {"1":{"time":{{{Now + 100}}},"build_idu":"41"},"2":{"time":{{{Now + 200}}},"build_idu":"1"},
                 "3":{"time":{{{Now + 200}}},"build_idu":"99"} }
                """),
        });
        Host.RunFrame(0.1f);

        Assert.Equal(["build_name_B7 Lv.4", "build_name_B1 Lv.3"], GetQueueTexts());
    }

    [Fact]
    public void Construction_can_be_finished_for_free_shortly_before_its_end()
    {
        // The lord has VIP level 0, so this row grants him free completion in the last 5 seconds.
        Files.Add("config/payment_vip_effect.json", """{"0":{"vip_effect":{"free_time":5}}}""");
        OpenMainScreen(
            $$$"""{"maincity":{"queue":{"1":{"start_time":{{{Now - 24}}},"time":{{{Now + 8}}},"build_idu":"41"} }} }""");
        var cell = Main.xWidget<XList>("BuildQueueList").children[0].Object;
        Assert.Equal(XQueueCell.SpeedUpSprite, cell.GetWidget<Button>(XQueueCell.ActionButton).Image);
        // 24 of 24 + 8 seconds have passed, which is 0.75; the range leaves room for the time that
        // opening the screen takes.
        Assert.InRange(cell.GetWidget<ProgressBar>("progress").Value, 0.72f, 0.82f);

        // About 4 of the 8 seconds are left now, fewer than the 5 that are free. Six more seconds
        // take the clock past the end, and the builder is idle again.
        Advance(4);
        Assert.Equal(XQueueCell.FreeSprite, cell.GetWidget<Button>(XQueueCell.ActionButton).Image);
        Advance(6);
        Assert.Equal("Maincity_252", GetQueueTexts()[0]);
    }

    [Fact]
    public void Work_in_progress_shows_how_much_of_it_is_done()
    {
        // The totals come from these tables, because the player's data holds only the end times.
        // With 50 seconds left, 150 of 200 are done for the diamonds (0.75) and 50 of 100 for the
        // essence (0.5).
        Files.Add("config/diamond_factory.json", """{"small":{"time":200}}""");
        Files.Add("config/kelda_lair_de.json", """{"essence":{"change_time":100}}""");
        OpenMainScreen($$$"""
            {"maincity":{"combine_diamond":{"end_time":{{{Now + 50}}},"type":"small"} },
             "alchemy_data":{"2":{"end_time":{{{Now + 50}}},"id":"essence"} } }
            """);
        // The first line belongs to the builder, so only the last two are read: diamonds, then
        // alchemy.
        var bars = Main.xWidget<XList>("BuildQueueList").children.TakeLast(2)
            .Select(cell => cell.Object.GetWidget<ProgressBar>("progress").Value).ToArray();
        Assert.InRange(bars[0], 0.75f, 0.8f);
        Assert.InRange(bars[1], 0.5f, 0.55f);
    }

    [Fact]
    public void Construction_can_be_finished_for_free_as_soon_as_a_vip_level_allows_it()
    {
        // There is no row for VIP level 0, so nothing is free at first. Level 1 frees the last 90
        // seconds, which covers the 60 that are left.
        Files.Add("config/payment_vip_effect.json", """{"1":{"vip_effect":{"free_time":90}}}""");
        OpenMainScreen($$$"""{"maincity":{"queue":{"1":{"time":{{{Now + 60}}},"build_idu":"41"} }} }""");
        Assert.Equal(XQueueCell.SpeedUpSprite, GetButtonImage());
        // Nothing in the queue changes here, so the button has to follow the VIP level by itself.
        Store.SetInt("user_info.vip_lv", 1);
        Host.Run(0.2f);
        Assert.Equal(XQueueCell.FreeSprite, GetButtonImage());

        string GetButtonImage() => Main.xWidget<XList>("BuildQueueList").children[0].Object
            .GetWidget<Button>(XQueueCell.ActionButton).Image;
    }

    [Fact]
    public void Hired_builder_sleeps_until_he_has_work_or_leaves()
    {
        // The first builder works for 500 seconds. The second has no work, only a queue_time that
        // ends in 5 seconds, after which he is gone.
        OpenMainScreen(
            $$$"""{"maincity":{"queue":{"1":{"time":{{{Now + 500}}},"build_idu":"41"},"2":{"queue_time":{{{Now + 5}}} } }} }""");
        var redPoint = Main.xWidget<Sprite>("leftList/BUILD_HIRE/point");
        Assert.Equal(["build_name_B7 Lv.3", "Maincity_252"], GetQueueTexts());
        Assert.Equal("image_z", redPoint.Image);

        Advance(7);
        // The sleeping image shares its sprite with the ordinary mark, so both the image and the
        // visibility have to be reset when he leaves.
        Assert.Equal(("news", false), (redPoint.Image, redPoint.Object.ActiveSelf));
        Assert.Equal(["build_name_B7 Lv.3"], GetQueueTexts());
    }

    [Fact]
    public void Idle_builders_are_listed_only_once()
    {
        // After 3 seconds the first builder is idle as well, while the second stays for 500. Two
        // idle builders must still give a single line.
        OpenMainScreen(
            $$$"""{"maincity":{"queue":{"1":{"time":{{{Now + 3}}},"build_idu":"41"},"2":{"queue_time":{{{Now + 500}}} } }} }""");
        Assert.Equal(["build_name_B7 Lv.3", "Maincity_252"], GetQueueTexts());
        Advance(5);
        Assert.Equal(["Maincity_252"], GetQueueTexts());
    }

    [Fact]
    public void The_campaigns_red_point_appears_when_enough_loot_has_accumulated()
    {
        // The loot started 596 seconds ago, 4 short of this limit of 600. Six more seconds bring
        // it to 602 and turn the mark on.
        Files.Add("config/kelda_rule.json", """{"limit_time_on":600}""");
        OpenMainScreen($$$"""{"dungeonView":{"gj_start_time":{{{Now - 596}}}}}""");
        var redPoint = Main.xSubObject("bottomList/BARRIERALL/point");
        Assert.False(redPoint.ActiveSelf);

        Advance(6);
        Assert.True(redPoint.ActiveSelf);
    }

    [Fact]
    public void The_badge_of_the_ancient_realm_appears_and_disappears_at_once()
    {
        // The button, and with it the mark, exists only if the table has a row for it; direction 1
        // puts it into the top list.
        Files.Add("config/f_funtion_unlock_h5.json",
            """{"ANCIENT2":{"need_build":"B1","type_mobile":[1,3],"direction":1,"icon":"ancient"}}""");
        OpenMainScreen($$$"""{"ancientView":{"ancient_kid":9001,"end_time":{{{Now + 500}}}}}""");
        foreach (var isOn in (bool[])[false, true])
        {
            Player.GetGuideController().SetAncientRedOpenState(GuideController.A_AncientWar, isOn);
            Host.Run(0.2f);
            Assert.Equal(isOn, Main.xSubObject("topList/ANCIENT2/point").ActiveSelf);
        }
    }

    [Fact]
    public void Areas_show_their_first_menu_buttons_and_an_expired_offer_disappears()
    {
        // Entries 1 to 7 have direction 1 and go to the top, 8 to 14 have direction 4 and go to
        // the right. The weight equals the number, so the expected names are in numeric order.
        var rows = Enumerable.Range(1, 14).Select(n => $$"""
            "{{(n == 1 ? "FLASH_SALE" : $"F{n}")}}":{"need_build":"B1","type_mobile":[1,3],"direction":{{(n <= 7 ? 1 : 4)}},"weight":{{n}},
             "icon":"shop"}
            """);
        // The doubled braces stand for literal ones, which make the joined rows a JSON object.
        Files.Add("config/f_funtion_unlock_h5.json", $"{{{string.Join(',', rows)}}}");
        TimeMgr.instance.LoginTime = Now;
        OpenMainScreen("""{"panic_buying":{"last_time":3}}""");
        // Each area has seven entries but shows the first five.
        Assert.Equal(("FLASH_SALE F2 F3 F4 F5", "F8 F9 F10 F11 F12"),
            (GetButtonNames("topList"), GetButtonNames("rightList")));

        PointerEvents.Current.ClickOn(Main.xSubObject("btnOpen"));
        // The offer ends 3 seconds after the login. Its place goes to F6, so the top list still
        // has five buttons, while the click on btnOpen has cut the right one to two.
        Advance(5);
        Assert.Equal(("F2 F3 F4 F5 F6", "F8 F9"), (GetButtonNames("topList"), GetButtonNames("rightList")));

        string GetButtonNames(string list) =>
            string.Join(' ', Main.xWidget<XList>(list).children.Select(entrance => entrance.Object.Name));
    }

    [Fact]
    public void The_institutes_research_is_listed_until_it_is_finished()
    {
        Files.Add("config/kelda_technology.json", """{"1":{"FARMING":{"0":{"name_key":"Farming"}}}}""");
        OpenMainScreen();
        Store.UpdatePropertySet(new JsonTree
        {
            ["maincity.building_list.20.build_id"] = "B19",
            ["maincity.building_list.20.build_lv"] = 1,
            ["maincity.building_list.20.tech_id"] = "FARMING",
            ["maincity.building_list.20.tech_lv"] = 2,
            ["maincity.building_list.20.end_time"] = Now + 5000,
        });
        Host.RunFrame(0.1f);
        Assert.Equal(["Maincity_252", "Farming Lv.2"], GetQueueTexts());

        // Moving the end to the present finishes the research, and its line changes from the
        // technology's name to another text.
        Player.GetZubCityController().UpdateInstituteData(Now, "20");
        Host.RunFrame(0.1f);
        Assert.Equal(["Maincity_252", "Maincity_253"], GetQueueTexts());
    }

    [Fact]
    public void A_research_task_is_complete_if_the_research_ended_while_the_player_was_on_the_world_map()
    {
        Files.Add("config/task_growth.json", """
            {"GD_1":{"kind":3,"first":2,"type":35,"s_id":1,"target":"FARMING","target_state":1,"target_num":1}}
            """);
        // SOON is replaced afterwards, so the braces of the JSON need no escaping.
        OpenMainScreen("""
            {"task_data":{"grow_task":{"GD_1":1}},"techView":{"tech":{"FARMING":1}},
             "maincity":{"building_list":{"20":{"build_id":"B19","tech_id":"FARMING","end_time":SOON}}}}
            """.Replace("SOON", $"{Now + 5}", StringComparison.Ordinal));
        Assert.True(Main.xSubObject("task/go").ActiveSelf);

        // The research ends after 5 seconds, while the city isn't shown. The task must be found
        // complete on the return, although the city saw nothing of the end.
        UIMain.Show(true);
        Advance(6);
        UIMain.Show(false);
        Assert.True(Main.xSubObject("task/box").ActiveSelf);
    }

    [Fact]
    public void Locked_menu_buttons_show_a_lock_and_say_why()
    {
        // Castle level 1, below the default of 2, keeps HERO locked, while MORE has no lock even
        // so.
        OpenMainScreen("""{"maincity":{"building_list":{"1":{"build_id":"B1","build_lv":1}},"queue":{}}}""");
        var locked = Main.xSubObject("bottomList/HERO");
        Assert.True(locked.Need("lock").ActiveSelf);
        Assert.False(Main.xSubObject("bottomList/MORE/lock").ActiveSelf);

        PointerEvents.Current.ClickOn(locked.Need("Icon"));
        Host.Run(0.5f);

        Assert.True(UIMgr.instance.IsUIActive("AutoHiddenMessageUI"));
    }

    [Fact]
    public void The_remaining_time_of_an_offer_is_stored_relative_to_the_login()
    {
        OpenMainScreen();
        // The login was 100 seconds ago and the message leaves 600 seconds from now, so 700 is
        // stored. The range allows for a second that passes in between.
        TimeMgr.instance.LoginTime = Now - 100;
        // The message has to be stored even while the main screen is inactive.
        Main.Object.SetActive(false);
        Player.Need<ZubMsgDispatch>().Dispatch(
            ZubMsgNo.ACK_REEVENGE_PAY, JsonTree.Create("type", "avenge", "payId", "7", "lastTime", 600, "buyNum", 0));
        Assert.InRange(Store.GetInt("revenge_pay.last_time"), 699, 701);

        // An offer of another type must not overwrite the stored one, so the id stays 7.
        Player.Need<ZubMsgDispatch>()
            .Dispatch(ZubMsgNo.ACK_REEVENGE_PAY, JsonTree.Create("type", "other", "payId", "8", "lastTime", 600));
        Assert.Equal("7", Store.GetString("revenge_pay.pay_id"));
    }

    /// <summary>
    /// SOON becomes a time 100 seconds ahead, and 1 is long past. Running training hides the
    /// upgrade in the same building, two finished hospitals share one line, and traps are listed
    /// only while they are being made and the list isn't empty.
    /// </summary>
    [Theory]
    [InlineData("""
        {"maincity":{"building_list":{"42":{"train":{"soldier_id":"S2","num":5,"time":SOON},"upgrade":{"soldier_id":"S7","time":SOON}}}}}
        """, "arms_name_S2: 5")]
    [InlineData("""{"maincity":{"building_list":{"42":{"upgrade":{"soldier_id":"S7","num":5,"time":1}}}}}""",
        "msg_soldier_upgraded")]
    [InlineData("""{"maincity":{"building_list":{"50":{"build_id":"B17","curetime":1},"51":{"build_id":"B17","curetime":1}}}}""",
        "hospital_treatmentC")]
    [InlineData("""{"wall_data":{"train_data":{"traps_list":{"T1":7},"num":7,"end_time":SOON}}}""", "Stakes7")]
    [InlineData("""{"wall_data":{"train_data":{"traps_list":{},"num":7,"end_time":SOON}}}""")]
    [InlineData("""{"wall_data":{"train_data":{"traps_list":{"T1":7},"num":7,"end_time":1}}}""")]
    [InlineData("""{"alchemy_data":{"1":{"id":"E1"},"2":{"id":"E2","end_time":SOON},"3":{"id":"E3","end_time":1}}}""",
        "item_name_E2")]
    [InlineData("""{"maincity":{"combine_diamond":{"end_time":1}}}""", "build_name_B12")]
    [InlineData("""{"groupActivity":{"reward_time":SOON,"myTask":{"status":1}}}""", "word_gActivity")]
    [InlineData("""{"groupActivity":{"act_end_time":1,"myTask":{"status":1}}}""")]
    public void Running_and_finished_work_is_listed(string playerData, params string[] expectedTexts)
    {
        // Gives the trap T1 its name, which is joined with the number 7 to "Stakes7".
        Files.Add("config/soldier.json", """{"T1":{"name":"Stakes"}}""");
        OpenMainScreen(playerData.Replace("SOON", $"{Now + 100}", StringComparison.Ordinal));
        // The first line is the idle builder's, which each case has.
        Assert.Equal(expectedTexts, GetQueueTexts().Skip(1));
    }

    [Fact]
    public void A_rally_against_the_player_stays_listed_when_it_marches()
    {
        // The uidk equals the uid under beAttack in the message, which makes this player the
        // target of the rally.
        OpenMainScreen("""{"uidk":"1_1","group":{"gid":"3"}}""");
        Player.Need<ZubMsgDispatch>().Dispatch(ZubMsgNo.ACK_MASS_GROUPWAR_VIEW, JsonTree.Parse("""
            {"massList":[{"massId":"7","publisher":{"marchId":"7","isGo":1},"beAttack":{"uid":"1_1","gId":"3"}}]}
            """)!);
        // Adds the march to the watchtower's log, which the client requests only after the message about the rally.
        Store.SetObject("ArmyInfoLog",
            JsonTree.Parse($$$"""{"log":[{"marching_id":"7","offensive":{"end_time":{{{Now + 60}}}}}]}"""));
        // The log entry and the rally share the id 7, so the march is known twice; the rally's
        // line must survive that.
        Assert.Equal("[EF7865]Maincity_72[-]", GetQueueTexts().Last());
    }

    [Fact]
    public void The_list_of_marches_on_the_world_map_is_hidden_when_empty()
    {
        OpenMainScreen();
        UIMain.Show(true);
        Host.Run(0.1f);
        Assert.False(Main.xSubObject("queue").ActiveSelf);

        // The list is changed directly, which the screen doesn't notice, so UpdateQueueList is
        // called below. The second march ended at time 1 and must not be shown.
        Player.GetWorldController().marchQueueList.Add(
            JsonTree.Create("marchTo", 1, "eTime", Now + 50, "endPosX", 3, "endPosY", 4));
        Player.GetWorldController().marchQueueList.Add(JsonTree.Create("marchTo", 1, "eTime", 1));
        Main.UpdateQueueList();
        Assert.Equal(["[6CD14F]Maincity_58[-] X:3 Y:4"], GetQueueTexts());

        UIMain.Show(false);
    }

    /// <summary>
    /// The gSN appears in the text, and colour tags in a player's message are removed. A code such
    /// as #12# becomes a picture only if it is the whole message; within a sentence it stays as
    /// text.
    /// </summary>
    [Theory]
    [InlineData("""{"name":"Ann","gSN":"ABC","content":"hi"}""", "ABC", "hi")]
    [InlineData("""{"name":"Ann","content":"#12#"}""", "Ann : ", "")]
    [InlineData("""{"name":"Ann","content":"Meet at gate #2# now"}""", "Ann", "gate #2# now")]
    [InlineData("""{"name":"Ann","content":"[FF0000]red[-]"}""", "Ann", "red")]
    [InlineData("""{"name":"Ann","content":"x","json":"{\"chatType\":\"emailShare\"}"}""",
        "Ann : mail_content_battleShare", "")]
    [InlineData("""{"isSystem":true,"content":"news"}""", "[FFFFFF]news[-]", "")]
    public void Newest_message_is_shown(string message, string expectedStart, string expectedEnd)
    {
        OpenMainScreen();
        var chatMessage = JsonTree.Parse(message)!;
        // Set here for all cases, so that the messages above can leave it out.
        chatMessage.SetInt("channel", 1);
        Player.Need<ZubMsgDispatch>().Dispatch(ZubMsgNo.ACK_CHAT,
            JsonTree.Create("chatData", new List<JsonTree> { chatMessage }));

        Assert.Contains(expectedStart, TextOf("lbl234"));
        Assert.Contains(expectedEnd, TextOf("lbl234"));
        Assert.Equal(chatMessage.GetString("content") == "#12#", Main.xSubObject("chat_area/bq").ActiveSelf);
    }

    [Fact]
    public void An_attack_warns_in_red_even_if_friendly_marches_approach_too()
    {
        OpenMainScreen();
        // Type 4 is a friendly march with blue images, type 2 an attack with red ones. With both
        // in the log, red must win whatever comes first.
        ShowMarches(("type", 4));
        Assert.Equal(("img_shandongaixin_languang", "lanseguangkuang"), GetAlertImages());
        ShowMarches(("type", 4), ("type", 2));
        Assert.Equal(("img_shandongaixin_hongguang", "beigongjitishi"), GetAlertImages());
        ShowMarches();
        Assert.False(Main.xSubObject("Dijunlaixi").ActiveSelf);

        ShowMarches(("type", 2));
        // The attack ends while the screen is inactive, so the alert has to be brought up to date
        // when it is activated again.
        Main.Object.SetActive(false);
        ShowMarches();
        Main.Object.SetActive(true);
        Assert.False(Main.xWidget<Sprite>("EnemyAlert").Enabled);

        void ShowMarches(params (string Key, int Value)[] marches)
        {
            var log = marches.Select(march =>
                JsonTree.Create(march.Key, march.Value, "offensive", JsonTree.Create("end_time", Now + 60)))
                .ToList();
            // The log is stored before the event is fired, so that the handlers find the new
            // marches.
            Store.SetObject("ArmyInfoLog", JsonTree.Create("log", log));
            UIMgr.instance.eventService.FireEvent("WatchTowerStatusChange", JsonTree.Empty);
        }

        (string, string) GetAlertImages() =>
            (Main.xWidget<Sprite>("circle").Image, Main.xWidget<Sprite>("EnemyAlert").Image);
    }

    [Fact]
    public void Menu_buttons_keep_their_icons_on_the_world_map()
    {
        // In type_mobile, 1 stands for the city and 3 for the world map. BUILD_HIRE thus appears
        // only in the city and MARCH only on the map, which changes the entry at each position
        // with every switch.
        Files.Add("config/f_funtion_unlock_h5.json", """
            {"BUILD_HIRE":{"need_build":"B1","type_mobile":[1],"direction":3,"icon":"hire"},
             "INCREASE":{"need_build":"B1","type_mobile":[1,3],"direction":3,"weight":1,"icon":"boost"},
             "MARCH":{"need_build":"B1","type_mobile":[3],"direction":3,"weight":2,"icon":"march"}}
            """);
        OpenMainScreen();
        UIMain.Show(true);
        Host.Run(0.1f);
        UIMain.Show(false);
        Host.Run(0.1f);
        UIMain.Show(true);
        Host.Run(0.1f);

        // INCREASE shows btn_INCREASE in spite of the "boost" in its row, whereas MARCH uses the
        // icon of its row.
        Assert.Equal(["btn_INCREASE", "march"],
            Main.xWidget<XList>("leftList").children.Select(entrance => entrance.GetWidget<Sprite>("Icon").Image));
        UIMain.Show(false);
    }

    [Fact]
    public void An_alliance_is_recommended_once_per_start_of_the_program()
    {
        // The flag is static and outlives a test, so it is set here whatever ran before.
        UIMain.m_show_JoinUnion = true;
        Files.Add("config/f_funtion_unlock_h5.json", "{}");
        OpenMainScreen("""{"recommend_group":{"gid":"3","g_name":"Owls","member":3,"maxmember":50}}""");
        Assert.Equal("Owls", TextOf("union_name"));
        Assert.True(Main.xSubObject("JoinUnion").ActiveSelf);
        // Showing the screen a second time must not repeat the recommendation, although the
        // player's data still holds it.
        UIMain.Show(false);
        Host.Run(0.1f);
        Assert.False(Main.xSubObject("JoinUnion").ActiveSelf);
    }

    [Theory]
    [InlineData(UICityMenu.Screen)]
    [InlineData(UISelectTower.Screen)]
    public void Opening_a_menu_hides_the_recommended_alliance(string screen)
    {
        UIMain.m_show_JoinUnion = true;
        Files.Add("config/f_funtion_unlock_h5.json", "{}");
        OpenMainScreen("""{"recommend_group":{"gid":"3","g_name":"Owls","member":3,"maxmember":50}}""");
        Assert.True(Main.xSubObject("JoinUnion").ActiveSelf);
        // Both screens open above the main screen in different ways, and either must hide the
        // recommendation.
        if (screen == UICityMenu.Screen)
            UICityMenu.Show(Main.xSubObject("queue"), [new("Details", "info", null)], false);
        else
            UISelectTower.Show(default, null, null);
        Host.Run(0.1f);
        Assert.False(Main.xSubObject("JoinUnion").ActiveSelf);
    }
}
