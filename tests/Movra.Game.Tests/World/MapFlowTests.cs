/*
 * Plays through the world map from the main screen: dragging, searching, moving the castle,
 * jumping between kingdoms and opening pages. OpenMap brings a test to a fully loaded map, and Tap
 * and Drag then act as the player's finger. Other tests disturb the connection through Faults,
 * which must be set before the requests they are meant to hit. The short properties look up the
 * current screen and controllers on each use, so they stay right when the map is closed and opened
 * again.
 */
using System.Numerics;
using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.World;

/// <summary>Tests the world map by tapping and dragging, with a real server.</summary>
public sealed class MapFlowTests() : ServerTest(stage: "mid")
{
    private static UIMgr Screens => UIMgr.instance;

    private static PointerEvents Pointer => PointerEvents.Current;

    /// <summary>
    /// Can be used once the map screen has been created, as the lookup fails before that.
    /// </summary>
    private static XMapScroller Map => Screens.GetUI(UIWorldMap.Screen)!.Need<UIWorldMap>().Scroller;

    private static WorldController World => GlobalManager.main_actor!.GetWorldController();

    private static ZubPropController PlayerInfo => GlobalManager.main_actor!.GetZubPropController();

    [Fact]
    public void A_player_opens_the_map_drags_it_finds_a_field_moves_beside_it_and_goes_home()
    {
        OpenMap();
        var homePosition = (PlayerInfo.x, PlayerInfo.y);
        Assert.Equal(homePosition, (Map.centerX, Map.centerY));
        Assert.Equal(12, Assert.IsType<XMapCastle>(Map.ItemAt(PlayerInfo.x, PlayerInfo.y)).info.GetInt("lv"));
        Assert.True(World.mapGridList.Count > 20);

        // Drags towards the middle of the map, so that the view doesn't reach the edge.
        for (var i = 0; i < 6; i++)
            Drag(new Vector2(Math.Sign(PlayerInfo.x - 262) * 250, 0));
        // The drags run left when the castle lies left of x = 262, which moves the view right, and
        // the other way round. More than four cells must be covered.
        WaitFor(() => Math.Abs(World.viewCenterX - homePosition.x) > 4);
        Assert.NotNull(Map.BlockAt(Map.centerX, Map.centerY));
        // The block around the castle must be gone after the drag, while the one at the new centre
        // is drawn.
        Assert.Null(Map.BlockAt(homePosition.x, homePosition.y));
        Tap(UIWorldMap.Screen, "returnHome");
        Assert.Equal(homePosition, (Map.centerX, Map.centerY));

        JsonTree? found = null;
        // The reply comes through a callback, so the test waits until it has been stored before
        // reading the position.
        World.GetSearchResPos((int)MAP_TP.RES, 7, (int)ResType.W, reply => found = reply);
        WaitFor(() => found is not null);
        var (x, y) = (found!.GetInt("pos.x"), found.GetInt("pos.y"));
        UIWorldMapGoTo.Show(new Vector2(x, y));
        Tap("WorldMapGoToUI", "goTo");
        WaitFor(() => Map.ItemAt(x, y) is XMapResource);
        Assert.True(Map.ItemAt(x, y)!.Object.Need("resInfo").ActiveSelf);

        var freeCell = World.FindNearestRes(EnumKingdom.TYPE_SPACE, ResType.ALL, null, 0, true)!;
        World.ReqTransfer(freeCell.GetInt("x"), freeCell.GetInt("y"), "TRANSFER_DESIGNATED");
        // The player's data and the castle on the map are updated separately, so both are awaited.
        WaitFor(() =>
            (PlayerInfo.x, PlayerInfo.y) == (freeCell.GetInt("x"), freeCell.GetInt("y"))
            && Map.ItemAt(PlayerInfo.x, PlayerInfo.y) is XMapCastle);

        Tap("UIMainUI", "World/Icon");
        WaitFor(() => !Screens.IsUIActive(UIWorldMap.Screen) && !UIMain.inWorld);
        // Also passes when the object isn't found, and fails only if it exists and is switched
        // off.
        Assert.True(Host.Scenes.Find("/Static")?.ActiveSelf != false);

        // Reopens the map after the window has been widened, and goes home from the castle's panel.
        Host.Application.SetScreenSize(1820, 1024);
        UIWorldMap.Show(null);
        WaitFor(() => Map.ItemAt(PlayerInfo.x, PlayerInfo.y) is XMapCastle);
        // Eight cells right of the centre, a block must be drawn to fill the wider window.
        Assert.NotNull(Map.BlockAt(Map.centerX + 8, Map.centerY));
        UIPlayerCastle.Show(Map.ItemAt(PlayerInfo.x, PlayerInfo.y)!.info);
        Host.Run(0.6f);
        WaitFor(() => Screens.GetUI("PlayerCastleUI")!.Need("GotoCastleBtn").ActiveInHierarchy);
        Tap("PlayerCastleUI", "GotoCastleBtn");
        WaitFor(() => !Screens.IsUIActive(UIWorldMap.Screen));
    }

    [Fact]
    public void Leaving_an_alliance_reloads_the_map()
    {
        OpenMap();
        // Copies the old cells into a list of its own, because the map's collection changes during
        // the reload.
        var cellsBefore = World.mapGridList.Values.ToList();
        GlobalManager.main_actor!.GetUnionController().QuitUnion(null);
        // The count is checked first, since an empty map contains none of the old cells either.
        WaitFor(() => World.mapGridList.Count > 0 && !World.mapGridList.Values.Any(cellsBefore.Contains));
    }

    [Fact]
    public void The_map_recovers_from_lost_replies_and_draws_only_marches_in_view()
    {
        // The first request with this number gets no answer and the second meets a closed
        // connection. OpenMap can succeed only if the client tries again after both.
        Faults.AddSocketFault(1029, new Fault.NoReply());
        Faults.AddSocketFault(1029, new Fault.Closed());
        OpenMap();

        var (now, dispatch) = (TimeMgr.instance.GetTimeStamp(), GlobalManager.main_actor!.Need<ZubMsgDispatch>());
        JsonTree? detail = null;
        Faults.AddSocketFault(ZubMsgNo.REQ_MAP_GRID_DETAIL, new Fault.NoReply());
        // This request is the one that stays unanswered. Its callback fails the test, so the reply
        // for the castle must not be handed to it.
        World.ReqGetMapGridDetail(1, 262, 518, Map, MAP_TP.WONDER, _ => Assert.Fail("another cell's details"));
        World.ReqGetMapGridDetail(1, PlayerInfo.x, PlayerInfo.y, Map, MAP_TP.CITY, e => detail = e.ps);
        WaitFor(() => detail is not null);
        Assert.Equal(ZubPropController.uidk, detail!.GetString("mapCityDetail.uid"));

        // Feeds the client a march as if the server had sent it. It starts at the castle, ends
        // four cells to the right and lasts 9999 seconds, so it is in view and still under way.
        dispatch.Dispatch(ZubMsgNo.ACK_MAP_MARCH_SYNC, JsonTree.Parse($$"""
            {"marchInfo":[{"id":"m","kid":1,"tp":7,"to":1,"name":"[FF0000]x","startTime":{{now}},"endTime":{{now + 9999}},
              "startPosX":{{PlayerInfo.x}},"startPosY":{{PlayerInfo.y}},"endPosX":{{PlayerInfo.x + 4}},
              "endPosY":{{PlayerInfo.y}}}]}
            """)!);
        // The brackets in the name must be shown as text. Had they worked as a colour tag, Strip
        // would have left just the x.
        Assert.EndsWith("FF0000]x", Markup.Strip(Map.Lines.GetLine("m")!.Object.GetWidget<Label>("name").Text));
        // Moves the view to the corner of the map, far from the march, whose line the clipping
        // must then remove.
        Map.SetMapCenterMoveTo(0, 0, false);
        Map.UpdateMarchLineClip();
        Assert.Null(Map.Lines.GetLine("m"));
    }

    [Fact]
    public void Failing_background_requests_dont_interrupt_the_player_and_are_repeated()
    {
        // Adds the faults when the player is created, so that the login itself still succeeds. The
        // high number keeps them active until they are cleared.
        Game.eventService.SetEventListener("main_player_create", Game,
            _ => Faults.AddHttpFault(null, new Fault.Closed(), times: 10_000));
        EnterGame();
        UIMain.Show(false);
        Tap("UIMainUI", "World/Icon");
        WaitFor(() => Screens.IsUIActive(UIWorldMap.Screen) && !Screens.IsUIActive("CloudLoadingUI"));
        // Gives the failing requests plenty of time to repeat before checking that no message has
        // opened and input still works.
        Host.Run(30, 0.1f);
        Assert.False(Screens.IsUIActive("CommonTipUI"));
        Assert.True(Screens.isInputEnabled);

        // Shows that the faults did take effect. The data must then arrive without any action by
        // the player.
        Assert.Null(World.miniWorldData);
        Faults.Clear();
        WaitFor(() => World.miniWorldData is not null);
    }

    [Fact]
    public void Details_that_arrive_late_dont_cover_a_page_opened_meanwhile()
    {
        OpenMap();
        var flag = World.mapGridList.Values.First(cell => cell.CellType() is MAP_TP.GUILD_BASE or MAP_TP.GUILD_FLAG);
        var (x, y) = (flag.GetInt("x"), flag.GetInt("y"));
        UIWorldMap.ShowAndMove(x, y, true, 0, null, null, true);
        WaitFor(() => Map.ItemAt(x, y) != null);
        OpenFlag();
        UIEmailMain.Show();
        JsonTree? details = null;
        // A request for the same cell, sent after the click, serves as a marker: once it is
        // answered, the click's own details have had their chance to open the page.
        World.ReqGetMapGridDetail(flag.GetInt("k"), x, y, World, MAP_TP.NULL, e => details = e.ps);
        WaitFor(() => details is not null);
        Assert.False(Screens.IsUIActive(UIUnionBuildingOperation.Screen));

        Tap("EmailMainUI", "Close");
        // Repeats the click without another page in front, which shows that the flag does open its
        // page otherwise.
        OpenFlag();
        WaitFor(() => Screens.IsUIActive(UIUnionBuildingOperation.Screen));

        void OpenFlag() => Pointer.ClickOn(Map.ItemAt(x, y)!.Object.Need("castle"));
    }

    [Fact]
    public void A_player_searches_for_a_monster_takes_the_tour_and_jumps_by_the_overview()
    {
        OpenMap();
        Tap(UIWorldMap.Screen, "SEARCH/Icon");
        WaitFor(() => Screens.IsUIActive(UISearchResPanel.Screen));
        Tap(UISearchResPanel.Screen, "btnSearch");
        // The search moves the view, so the monster that was found stands at the centre.
        WaitFor(() => Map.ItemAt(Map.centerX, Map.centerY) is XMapMonster);
        // Opens the page of the monster that was found, which closes the search panel.
        UIWorldMonster.Show(JsonTree.Create("k", PlayerInfo.k, "x", Map.centerX, "y", Map.centerY));
        WaitFor(() => !Screens.IsUIActive(UISearchResPanel.Screen));
        Tap("WorldMonsterUI", "Close");

        Tap(UIWorldMap.Screen, "MAP/Icon");
        // The overview is ready when the icon of wonder 100 is there.
        WaitFor(() => Screens.GetUI(MiniWorld.Screen)?.FindDeep("wonderSp/100") != null);
        Assert.NotEqual(0, Screens.GetUI(MiniWorld.Screen)!.Need("unionPlayer").ChildCount);
        Tap(MiniWorld.Screen, "GuideBtn");
        for (var step = 1; step <= 7; step++)
            Tap("MiniWorldGuideUI", "ui");
        // Seven taps lead through the guide, and the map accepts clicks again only after it has
        // closed.
        WaitFor(() => Screens.GetUI(MiniWorld.Screen)!.Need<MiniWorld>().CheckCanClickMap());
        Tap(MiniWorld.Screen, "myPosition");
        WaitFor(() => !Screens.IsUIActive(MiniWorld.Screen));
        Assert.Equal((PlayerInfo.x, PlayerInfo.y), (Map.centerX, Map.centerY));

        // Jumps to another kingdom, as a link in the chat does, before the client has loaded the list of kingdoms.
        UIWorldMap.ShowAndMove(262, 300, false, 2, null, null, true);
        WaitFor(() => PlayerInfo.k == 2 && (Map.centerX, Map.centerY) == (262, 300));

        // When the castle moves at home, the map stays in the other kingdom.
        var home = (PlayerInfo.x, PlayerInfo.y);
        World.ReqRandomTransfer("TRANSFER_RANDOM", null);
        WaitFor(() => (PlayerInfo.x, PlayerInfo.y) != home);
        // The castle has a new place at home, but the view must not follow it.
        Assert.Equal((262, 300), (Map.centerX, Map.centerY));

        // "Go" beside a task returns to the castle.
        TaskManager.instance.JumpDailyTask((int)TASK_SUB_TYPE.Type_Monster);
        WaitFor(() => Screens.IsUIActive(UISearchResPanel.Screen));
        // Compares the viewed kingdom as well as the position, because the map was in kingdom 2
        // before.
        Assert.Equal((PlayerInfo.k_lord, PlayerInfo.x, PlayerInfo.y), (PlayerInfo.k, Map.centerX, Map.centerY));
        Screens.CloseUI(UISearchResPanel.Screen);
        UIWorldMap.ShowAndMove(262, 300, false, 2, null, null, true);
        WaitFor(() => PlayerInfo.k == 2);

        // Looks for monsters to gain experience, which is only possible in the player's own kingdom.
        UIWorldMap.openSearchResByCloud(EnumKingdom.TYPE_MONSTER, 0, null, null);
        WaitFor(() => Screens.IsUIActive(UISearchResPanel.Screen));
        Assert.Equal((PlayerInfo.k_lord, PlayerInfo.x, PlayerInfo.y), (PlayerInfo.k, Map.centerX, Map.centerY));
    }

    /// <summary>
    /// Waits for the castle, the overview data and the end of both loading screens. A test that
    /// blocks the overview data can't use this method and opens the map itself.
    /// </summary>
    private void OpenMap()
    {
        EnterGame();
        UIMain.Show(false);
        Tap("UIMainUI", "World/Icon");
        WaitFor(() => Screens.IsUIActive(UIWorldMap.Screen) && Map.ItemAt(PlayerInfo.x, PlayerInfo.y) != null
            && !Screens.IsUIActive("CloudLoadingUI")
            && World.miniWorldData is not null && !Screens.IsUIActive("NetworkLoadingUI"));
    }

    /// <summary>
    /// Lets 0.6 seconds pass first, so that a screen opened by the step before has time to appear.
    /// </summary>
    private void Tap(string screen, string widget)
    {
        Host.Run(0.6f);
        Pointer.ClickOn(Screens.GetUI(screen)!.Need(widget));
    }

    /// <summary>
    /// Moves from the middle of the window in ten equal steps, 25 pixels each for an offset of 250.
    /// The pointer then rests for 0.2 seconds before it is released.
    /// </summary>
    private void Drag(Vector2 offset)
    {
        var middle = new Vector2(Host.Application.ScreenWidth, Host.Application.ScreenHeight) / 2;
        Pointer.Move(middle);
        Pointer.Press();
        for (var step = 1; step <= 10; step++)
        {
            Pointer.Move(middle + offset * step / 10);
            Host.Run(0.05f);
        }
        Host.Run(0.2f);
        Pointer.Release();
    }
}
