/*
 * Runs the cloud screen that covers a scene change through simulated time, and checks when it
 * reports being closed, when it opens again and what keeps it closed.
 */
namespace Movra.Game.Tests.Ui;

public class CloudTransitionTests : GameTest
{
    private const string ScreenName = "CloudLoadingUI";

    [Fact]
    public void Clouds_cover_a_scene_change_and_open_again()
    {
        var closedCount = 0;
        UICloudLoading.Show(autoClose: true, _ => closedCount++);
        Host.Run(0.4f);
        Assert.Equal(0, closedCount);
        Host.Run(0.3f);
        // The callback comes between 0.4 and 0.7 seconds, while the screen is still active.
        Assert.Equal(1, closedCount);
        Assert.True(UIMgr.instance.IsUIActive(ScreenName));
        Host.Run(1);

        Assert.Equal((1, false), (closedCount, UIMgr.instance.IsUIActive(ScreenName)));
    }

    [Fact]
    public void Opening_clouds_close_again_for_the_next_scene_change()
    {
        UICloudLoading.Show(autoClose: true, null);
        Host.Run(0.6f);
        // This second call arrives while the first one's screen is still up, and must bring the
        // clouds back to offset 0.
        UICloudLoading.Show(autoClose: false, null);
        Host.Run(2);
        Assert.Equal(0, UIMgr.instance.GetUI(ScreenName)!.Need("leftCloud").Need<Engine.Widgets.Widget>().Nudge.X);
    }

    [Fact]
    public void Clouds_stay_closed_until_the_scene_change_is_finished()
    {
        var routine = Game.StartRoutine(UICloudLoading.ShowUIAsync(autoClose: false));
        Host.Run(3);
        Assert.True(routine.IsDone);
        Assert.True(UIMgr.instance.IsUIActive(ScreenName));

        // The routine has ended by itself, but the screen goes away only after this call.
        UICloudLoading.NoticeProcessFinish();
        Host.Run(1.2f);

        Assert.False(UIMgr.instance.IsUIActive(ScreenName));
    }
}
