using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

/// <summary>Tests the marquee on the main screen, through which announcements scroll.</summary>
public class AnnouncementTests : ScreenTest
{
    [Fact]
    public void Announcements_wait_for_the_main_screen_and_appear_by_priority()
    {
        DefineScreen("UIMainUI");
        Announce("Fifth", 5);
        Announce("First", 1);
        Host.Run(0.5f);
        Assert.False(Marquee.ActiveSelf);

        Open("UIMainUI");
        Screens.ShowUI("HorseRaceLampUI");
        RunFrames(3);
        Assert.Equal("First", Notice.Text);
        Announce(new string('x', 40), 3, 32);
        Announce("Third, too", 3);
        RunFrames(3);

        var shownTexts = new List<string>();
        for (var i = 0; i < 60 && Marquee.ActiveSelf; i++)
        {
            if (shownTexts.Count == 0 || shownTexts[^1] != Notice.Text)
                shownTexts.Add(Notice.Text);
            Host.Run(0.5f);
        }
        Assert.Equal(["First", new string('x', 28) + "...", "Third, too", "Fifth"], shownTexts);
        Assert.False(UIHorseRaceLamp.hasWaiting);
    }

    [Fact]
    public void Tapping_a_link_in_an_announcement_shows_a_button_that_opens_it()
    {
        CreatePlayer(new JsonTree());
        DefineScreen("UIMainUI");
        Open("UIMainUI");
        Announce("[url='event:SHOW_RALLY,7']A rally of your alliance has begun[/url]", 1);
        Host.Run(2);
        var button = Marquee.Need("btn");
        Assert.False(button.ActiveSelf);

        Tap(Notice);
        Assert.True(button.ActiveSelf);
        RunFrames();
        Tap(button.Need<LayoutBox>());
        RunFrames(2);
        Assert.True(Screens.IsUIActive("AutoHiddenMessageUI"));
        Assert.True(Marquee.ActiveInHierarchy);
    }

    [Fact]
    public void A_server_announcement_moves_at_constant_speed_and_links_to_the_map()
    {
        LocalizationMgr.instance.Start();
        Files.Add("config/f_funtion_unlock_h5.json", """{"WORLD_MAP":{}}""");
        var player = CreatePlayer(JsonTree.Create("k", 7));
        DefineScreen("UIMainUI");
        DefineScreen("WorldMapUI");
        Open("UIMainUI");
        player.Need<ZubMsgDispatch>().Dispatch(ZubMsgNo.ACK_SYS_NOTICE_MESSAGE, JsonTree.Create(
            "tpId", "3", "data", """[{"lang_key":"word_system","other":1},{"k":7,"x":412,"y":388}]"""));
        Host.Run(1);
        Assert.Equal("System has appeared at X:412 Y:388!", Markup.Strip(Notice.Text));
        var startX = Notice.Transform.LocalPosition.X;
        Host.Run(2);
        Assert.Equal(300, startX - Notice.Transform.LocalPosition.X, 8f);

        Tap(Notice, 0.8f);
        PointerEvents.Current.ClickOn(Marquee.Need("btn"));
        Host.Run(1);
        var arguments = Screens.GetUI("WorldMapUI")!.Need<XUI>().viewData!;
        Assert.Equal((7, 412, 388),
            (player.GetZubPropController().k, arguments.GetInt("posx"), arguments.GetInt("posy")));
        Assert.False(Screens.IsUIActive("HorseRaceLampUI"));
    }

    private static SceneObject Marquee => Screens.FindUI("HorseRaceLampUI")!.Need("Container");

    private static Label Notice => Marquee.Need("m_Txt").Need<Label>();

    private static void Announce(string content, int priority, int noticeId = 1) =>
        Screens.ShowHorseRaceLamp(JsonTree.Create("tpId", noticeId, "content", content, "sort", priority));
}
