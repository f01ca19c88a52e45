using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public class HorseRaceLampTests : ScreenTest
{
    [Fact]
    public void Announcements_wait_for_the_main_screen_and_run_by_priority()
    {
        Define("UIMainUI");
        Announce("Fifth", 5);
        Announce("First", 1);
        Host.Run(0.5f);
        Assert.False(Strip.ActiveSelf);

        Open("UIMainUI");
        Screens.ShowUI("HorseRaceLampUI");
        Frame(3);
        Assert.Equal("First", Notice.Text);
        Announce(new string('x', 40), 3, 32);
        Announce("Third, too", 3);
        Frame(3);

        var seen = new List<string>();
        for (var i = 0; i < 60 && Strip.ActiveSelf; i++)
        {
            if (seen.Count == 0 || seen[^1] != Notice.Text)
                seen.Add(Notice.Text);
            Host.Run(0.5f);
        }
        Assert.Equal(["First", new string('x', 28) + "...", "Third, too", "Fifth"], seen);
        Assert.False(UIHorseRaceLamp.hasWaiting);
    }

    [Fact]
    public void Tapping_a_link_shows_a_button_that_follows_it()
    {
        CreatePlayer(new JsonTree());
        Define("UIMainUI");
        Open("UIMainUI");
        Announce("[url='event:SHOW_RALLY,7']A rally of your alliance has begun[/url]", 1);
        Host.Run(2);
        var button = Strip.Need("btn");
        Assert.False(button.ActiveSelf);

        Tap(Notice);
        Assert.True(button.ActiveSelf);
        Frame();
        Tap(button.Need<LayoutBox>());
        Frame(2);
        Assert.True(Screens.IsUIActive("AutoHiddenMessageUI"));
        Assert.True(Strip.ActiveInHierarchy);
    }

    [Fact]
    public void A_server_announcement_moves_at_constant_speed_and_links_to_the_map()
    {
        LocalizationMgr.instance.Start();
        Files.Add("config/f_funtion_unlock_h5.json", """{"WORLD_MAP":{}}""");
        var player = CreatePlayer(JsonTree.Create("k", 7));
        Define("UIMainUI");
        Define("WorldMapUI");
        Open("UIMainUI");
        player.Need<ZubMsgDispatch>().Dispatch(ZubMsgNo.ACK_SYS_NOTICE_MESSAGE, JsonTree.Create(
            "tpId", "3", "data", """[{"lang_key":"word_system","other":1},{"k":7,"x":412,"y":388}]"""));
        Host.Run(1);
        Assert.Equal("System has appeared at X:412 Y:388!", Markup.Strip(Notice.Text));
        var x = Notice.Transform.LocalPosition.X;
        Host.Run(2);
        Assert.Equal(300, x - Notice.Transform.LocalPosition.X, 8f);

        Tap(Notice, 0.8f);
        PointerEvents.Current.ClickOn(Strip.Need("btn"));
        Host.Run(1);
        var arguments = Screens.GetUI("WorldMapUI")!.Need<XUI>().viewData!;
        Assert.Equal((7, 412, 388),
            (player.GetZubPropController().k, arguments.GetInt("posx"), arguments.GetInt("posy")));
        Assert.False(Screens.IsUIActive("HorseRaceLampUI"));
    }

    private static SceneObject Strip => Screens.FindUI("HorseRaceLampUI")!.Need("Container");

    private static Label Notice => Strip.Need("m_Txt").Need<Label>();

    private static void Announce(string content, int sort, int tpId = 1) =>
        Screens.ShowHorseRaceLamp(JsonTree.Create("tpId", tpId, "content", content, "sort", sort));
}
