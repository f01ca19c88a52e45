using Movra.Game.Tests.Items;

namespace Movra.Game.Tests.Lovers;

public sealed class StreetTests() : PlayerTest(
    """{"user_info": {"vip_lv": 12}, "maincity": {"building_list": {"1": {"build_lv": 9}}}}""")
{
    /// <summary>The first companion joins as soon as the street is seen.</summary>
    [Fact]
    public void The_finger_stays_on_the_search_until_the_player_has_searched()
    {
        TaskManager.instance.waitTask = Player.GetTaskController().GetTaskObj("GD_601");
        UISearchLover.Show();
        HearStory();
        Assert.Equal("onceBtn", ArrowManager.GetNameArrowShow());
        // Whom he met isn't lost with the answer.
        LoseReply(() => Click(Screen("SearchLoverUI"), "onceBtn"));
        HearStory();
        Assert.Equal("Close", ArrowManager.GetNameArrowShow());
    }

    [Theory]
    [InlineData("onceBtn", "SearchLoverPlotUI")]
    [InlineData("allBtn", "RuleUI")]
    public void Who_leaves_the_street_before_his_search_is_answered_still_hears_of_it(string search, string told)
    {
        UISearchLover.Show();
        HearStory();
        var street = Screen("SearchLoverUI");
        LoseReply(() =>
        {
            Click(street, search);
            UIMgr.instance.OnEscape();
        });
        WaitFor(() => IsOpen(told));
    }

    private void HearStory()
    {
        for (var story = Screen("SearchLoverPlotUI"); story.IsActive(); Host.Run(0.4f))
            Click(story, story.xSubObject("getGirlSp").ActiveInHierarchy ? "okBtn" : "anywhere");
    }
}
