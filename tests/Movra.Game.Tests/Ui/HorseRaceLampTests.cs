using System.Numerics;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public class HorseRaceLampTests : ScreenTest
{
    [Fact]
    public void Notices_wait_for_the_main_screen_and_run_by_their_order()
    {
        Define("UIMainUI");
        Raise("Fifth", 5);
        Raise("First", 1);
        Host.Run(0.5f);
        Assert.False(Strip.ActiveSelf);

        Open("UIMainUI");
        Screens.ShowUI("HorseRaceLampUI");
        Frame(3);
        Assert.Equal("First", Notice.Text);
        Raise(new string('x', 40), 3, 32);
        Raise("Third, too", 3);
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
    public void A_touched_link_offers_to_go_there()
    {
        CreatePlayer(new JsonTree());
        Define("UIMainUI");
        Open("UIMainUI");
        Raise("[url='event:SHOW_RALLY,7']A rally of your alliance has begun[/url]", 1);
        Host.Run(2);
        var button = Strip.FindDeep("btn")!;
        Assert.False(button.ActiveSelf);

        Click((Notice.WorldCorners[0] + Notice.WorldCorners[2]) / 2);
        Assert.True(button.ActiveSelf);
        Frame();
        var corners = button.GetComponent<Region>()!.WorldCorners;
        Click((corners[0] + corners[2]) / 2);
        Frame(2);
        Assert.True(Screens.IsUIActive("AutoHiddenMessageUI"));
        Assert.True(Strip.ActiveInHierarchy);
    }

    private static void Click(Vector3 place)
    {
        var (camera, point) = (GlobalManager.uiCamera, GlobalManager.uiCamera.WorldToViewport(place));
        PointerEvents.Current.Click(new Vector2(point.X * camera.PixelWidth, point.Y * camera.PixelHeight));
    }

    private static SceneObject Strip => Screens.FindUI("HorseRaceLampUI")!.FindDeep("Container")!;

    private static Label Notice => Strip.FindDeep("m_Txt")!.GetComponent<Label>()!;

    private static void Raise(string content, int sort, int tpId = 1) =>
        Screens.ShowHorseRaceLamp(JsonTree.Create("tpId", tpId, "content", content, "sort", sort));
}
