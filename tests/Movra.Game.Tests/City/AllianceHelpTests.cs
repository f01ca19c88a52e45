/*
 * Each test enters the game with the state from the constructor's JSON, acts through the city
 * controller or by tapping screens, and waits until the outcome shows in the client's data. Help
 * is requested after the construction or research has started, so the tests either wait for the
 * queue first or send the request from the callback of the start. Direct calls of Request read the
 * server's error codes and stored values.
 */
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.City;

/// <summary>
/// Tests help and resources from the player's alliance, and the chat message about new castle levels.
/// </summary>
public sealed class AllianceHelpTests() : ServerTest("""
    {"group":{"gid":"1","status":8},"user_info":{"score":{"S":900000}},"bagView":{"item_list":{"RES_W1":9}},
     "maincity":{"building_list":{"1":{"build_lv":4},"2":{"build_lv":4},"20":{"build_id":"B19","build_lv":9}}}}
    """)
{
    [Fact]
    public void Allies_can_help_with_a_construction_only_once()
    {
        var city = EnterGame().GetZubCityController();
        city.UpgradeBuilding("B1", "1", 0, null);
        WaitFor(() => city.BuildingIsInQueue("1"));
        var endTime = city.BuildingQueue!.GetInt("time");
        Assert.Equal(UpgradeButtonState.Help, city.GetUpgradeBuildBtnState("1"));

        // The handler is registered before help is requested, so that no notice arrives uncounted.
        var notificationCount = 0;
        city.Object.Need<ZubMsgDispatch>()
            .RegisterHandler(ZubMsgNo.ACK_SYS_NOTICE_HELP, Game, _ => notificationCount++);
        // One request brings five notices and moves the end time forward by 5 * 60 = 300 seconds
        // in all. The second argument is "1" for a construction and "2" for research.
        city.HelpBuildingRequest("1", "1", null);
        WaitFor(() =>
            CountHelpRequests(city) == 1 && city.BuildingQueue!.GetInt("time") == endTime - 5 * 60
            && notificationCount == 5);
        Assert.Equal(UpgradeButtonState.SpeedUp, city.GetUpgradeBuildBtnState("1"));
        Assert.NotEqual("ok", Request("GroupAction.askGroupHelp", "build_idu", "1", "type", "1").error);

        // Finishing the construction removes its request from the list, and the construction in
        // slot 2 can then ask for help of its own.
        city.BuildingDiamondBuild("1", 0, null);
        WaitFor(() => city.castleLevel == 5);
        Assert.Equal(0, CountHelpRequests(city));
        city.UpgradeBuilding("B2", "2", 0, null);
        WaitFor(() => city.BuildingIsInQueue("2"));
        Assert.Equal("ok", Request("GroupAction.askGroupHelp", "build_idu", "2", "type", "1").error);
    }

    [Fact]
    public void Every_fifth_castle_level_is_announced_in_the_world_chat()
    {
        LocalizationMgr.instance.Start();
        var player = EnterGame();
        var (city, chat) = (player.GetZubCityController(), player.Need<ChatController>());
        // The castle is finished from the upgrade's callback, because the construction has to be
        // under way first. It goes from level 4 to 5.
        city.UpgradeBuilding("B1", "1", 0, _ => city.BuildingDiamondBuild("1", 0, null));
        WaitFor(() => chat.GetMessages(ChatController.WorldChannel).Exists(
            message => Markup.Strip(message.GetString("content")) == "Lord1 has raised their castle to level 5!"));
    }

    [Fact]
    public void Enough_help_finishes_a_construction_and_a_technology()
    {
        var city = EnterGame().GetZubCityController();
        city.UpgradeBuilding("B20", "23", 0, _ => city.HelpBuildingRequest("23", "1", null));
        WaitFor(() => city.GetBuildLvByIdu("23") == 2);
        Assert.Equal(0, CountHelpRequests(city));

        city.StudyTech(1, "FARMING", "20", _ => city.HelpBuildingRequest("20", "2", null));
        WaitFor(() => city.GetTechCountsByLv(1) == 1);
        // Reads the technology from a new reply of the server, so the level is confirmed there and
        // not just in the client's data.
        Assert.Equal(1, Request("IndexAction.run").res.GetInt("techView.tech.FARMING"));
    }

    [Fact]
    public void Missing_wood_can_be_taken_from_the_alliance_and_the_bag()
    {
        var city = EnterGame().GetZubCityController();
        var (wood, isClosed) = (city.SelfRes.GetInt("W"), false);
        // The player lacks 12,500 wood. The alliance gives 10,000 once, and three of the nine
        // RES_W1 items add 1,000 each, which makes 13,000 and leaves six items. The callback runs
        // when the screen closes.
        UIUseResourceItems.ShowUI("W", wood + 12_500, () => isClosed = true);
        Tap("UseResourceItemsUI", "ResourceAssistance/use");
        WaitFor(() => FindButton("word_ask") != null);
        PointerEvents.Current.ClickOn(FindButton("word_ask")!);
        WaitFor(() => city.SelfRes.GetInt("W") == wood + 10_000);
        Assert.Equal("support_given", Request("GroupAction.transportMe", "res_id", "W").error);

        Tap("UseResourceItemsUI", "xlist/0/use");
        Tap("UseItemsUI", "use");
        WaitFor(() => isClosed);
        Assert.Equal((wood + 13_000, 6), (city.SelfRes.GetInt("W"), city.ZubItemList.GetInt("RES_W1")));

        // Finds a button by its translated text, and returns null while the message box isn't
        // open, so it can be polled.
        static SceneObject? FindButton(string textKey) =>
            UIMgr.instance.GetUI("MessageBox")?.GetComponentsInChildren<Button>(includeInactive: false)
                .Find(button =>
                    button.Object.GetComponentInChildren<Label>()?.Text == Localization.Get(textKey))?.Object;
    }

    private static int CountHelpRequests(ZubCityController city) =>
        city.Group!.GetSubJsonTreeList("help_list." + city.lord!.GetString("uidk")).Count;

    private void Tap(string screen, string path)
    {
        // An object can exist before its screen is initialized or while it is hidden, so the click
        // waits for both.
        WaitFor(() => UIMgr.instance.GetUI(screen) is { } ui && ui.Need<XUI>().IsInitOver()
            && ui.FindDeep(path) is { ActiveInHierarchy: true });
        PointerEvents.Current.ClickOn(UIMgr.instance.GetUI(screen)!.Need(path));
    }
}
