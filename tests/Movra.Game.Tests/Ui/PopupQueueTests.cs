/*
 * Drives UIShowQueueMgr, which opens queued popups one after another, next to screens that are
 * opened directly through Screens. The constructor defines empty screens and records the text
 * parameter of each ui_show event, so _shownTexts holds the order in which screens really
 * appeared. Queueing opens nothing by itself: the tests run frames after ShowUI or CloseUI before
 * they look at the result.
 */
namespace Movra.Game.Tests.Ui;

public class PopupQueueTests : ScreenTest
{
    private readonly List<string> _shownTexts = [];

    private static UIShowQueueMgr Queue => UIShowQueueMgr.instance;

    public PopupQueueTests()
    {
        foreach (var name in new[] { "VIPLevelUpUI", "FirstStoredRewardUI", "TaskRewardUI", "OtherUI", "AnotherUI",
            "MessageBox" })
            DefineScreen(name);
        DefineScreen("FullUI", "type='FULL_SCREEN'");
        Screens.eventService.SetEventListener("ui_show", null, e => _shownTexts.Add(e.ps.GetString("text")));
    }

    [Fact]
    public void Popups_open_one_at_a_time_by_priority()
    {
        foreach (var name in new[] { "OtherUI", "NoSuchUI", "VIPLevelUpUI", "FirstStoredRewardUI", "AnotherUI",
            "OtherUI" })
            Queue.ShowUI(name, JsonTree.Create("text", name + _shownTexts.Count));
        RunFrames(3);
        Assert.Equal(["FirstStoredRewardUI0"], _shownTexts);

        // Queued last, yet it opens before VIPLevelUpUI, because priority outranks the time of
        // queueing. OtherUI and AnotherUI keep the order in which they were queued.
        Queue.ShowUI("TaskRewardUI", JsonTree.Create("text", "late"));
        foreach (var name in new[] { "FirstStoredRewardUI", "TaskRewardUI", "VIPLevelUpUI", "OtherUI", "AnotherUI" })
        {
            Screens.CloseUI(name);
            RunFrames();
        }
        // The undefined NoSuchUI is passed over without blocking the rest, and the second OtherUI
        // request adds no second showing.
        Assert.Equal(["FirstStoredRewardUI0", "late", "VIPLevelUpUI0", "OtherUI0", "AnotherUI0"], _shownTexts);
    }

    [Fact]
    public void A_hidden_popup_and_a_cleared_queue_block_nothing()
    {
        Queue.ShowUI("OtherUI", null);
        Queue.ShowUI("AnotherUI", JsonTree.Create("text", "next"));
        RunFrames(3);
        // The full screen hides OtherUI without closing it, and that must be enough for the queue
        // to go on.
        Screens.ShowUI("FullUI");
        RunFrames(3);
        Assert.Equal("next", _shownTexts[^1]);

        Queue.ShowUI("VIPLevelUpUI", JsonTree.Create("text", "dropped"));
        // Clearing drops the waiting popup and also ends the wait for AnotherUI, which is still
        // open when the next popup appears.
        Queue.Clear();
        Queue.ShowUI("TaskRewardUI", JsonTree.Create("text", "after clearing"));
        RunFrames(3);
        Assert.Equal("after clearing", _shownTexts[^1]);
        Screens.CloseUI("AnotherUI");
        RunFrames(3);
        Assert.DoesNotContain("dropped", _shownTexts);
        Assert.Throws<ArgumentNullException>(() => Queue.ShowUI(null!, null));
    }

    [Theory]
    [InlineData("TaskRewardUI", "OtherUI")]
    [InlineData("MessageBox", "MessageBox")]
    public void The_next_popup_waits_for_an_open_reward_or_dialog(string openScreen, string queuedScreen)
    {
        // This screen is opened past the queue, which must notice it all the same. In the
        // MessageBox case, opening the queued one early would replace the text of the dialog on
        // display.
        Screens.ShowUI(openScreen, JsonTree.Create("text", "first"));
        Queue.ShowUI(queuedScreen, JsonTree.Create("text", "next"));
        RunFrames(3);
        Assert.Equal(["first"], _shownTexts);
        Screens.CloseUI(openScreen);
        RunFrames(3);
        Assert.Equal(["first", "next"], _shownTexts);
    }

    [Fact]
    public void A_popup_that_was_hidden_before_it_was_seen_opens_again()
    {
        Queue.ShowUI("OtherUI", null);
        Queue.ShowUI("AnotherUI", JsonTree.Create("text", "next"));
        RunFrames(3);
        // Closes the popup and opens a full screen in the same frame, as a button in a popup may do.
        Screens.CloseUI("OtherUI");
        // No frame may run between closing and opening, or AnotherUI would be seen before the full
        // screen hides it.
        Screens.ShowUI("FullUI");
        RunFrames(3);
        Assert.True(Screens.IsUIActive("AnotherUI"));
        Assert.Equal("AnotherUI", Screens.GetCurrentUI()!.uiName);

        Screens.CloseUI("AnotherUI");
        Queue.ShowUI("VIPLevelUpUI", null);
        RunFrames(2);
        // Covers the queued popup with another popup, and then hides both with a full screen.
        Screens.ShowUI("OtherUI");
        RunFrames(3);
        Screens.ShowUI("FullUI");
        RunFrames(3);
        Assert.Equal("VIPLevelUpUI", Screens.GetCurrentUI()!.uiName);
        // By now VIPLevelUpUI has been the current screen, so hiding it again counts as seen and
        // it doesn't come back.
        Screens.ShowUI("FullUI");
        RunFrames(3);
        Assert.Equal("FullUI", Screens.GetCurrentUI()!.uiName);
    }
}
