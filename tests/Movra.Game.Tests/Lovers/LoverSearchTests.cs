using Movra.Engine.Audio;
using Movra.Game.Tests.Items;

namespace Movra.Game.Tests.Lovers;

public sealed class LoverSearchTests() : PlayerTest(
    """{"user_info": {"vip_lv": 12}, "maincity": {"building_list": {"1": {"build_lv": 9}}}}""")
{
    /// <summary>
    /// The player reads the first companion's story before the search, because she joins when the screen opens.
    /// </summary>
    [Fact]
    public void The_arrow_points_at_the_search_button_until_the_player_has_searched()
    {
        TaskManager.instance.waitTask = Player.GetTaskController().GetTaskObj("GD_601");
        UISearchLover.Show();
        ReadStory();
        Assert.True(IsOpen(UITaskReward.Screen));
        Assert.Equal("onceBtn", ArrowManager.GetNameArrowShow());
        // The search result has to appear although the reply is lost.
        LoseReply(() => Click(Screen("SearchLoverUI"), "onceBtn"));
        ReadStory();
        Assert.Equal("Close", ArrowManager.GetNameArrowShow());
    }

    [Theory]
    [InlineData("onceBtn", "SearchLoverPlotUI")]
    [InlineData("allBtn", "RuleUI")]
    public void A_search_result_appears_even_if_the_search_screen_was_closed_before(string searchButton,
        string resultScreen)
    {
        UISearchLover.Show();
        ReadStory();
        var searchScreen = Screen("SearchLoverUI");
        LoseReply(() =>
        {
            Click(searchScreen, searchButton);
            UIMgr.instance.OnEscape();
        });
        WaitFor(() => IsOpen(resultScreen));
    }

    [Fact]
    public void The_world_maps_music_returns_when_the_search_screen_closes()
    {
        var music = Game.Object.Need<AudioSource>();
        UIMain.Show(true);
        UISearchLover.Show();
        WaitFor(() => music.Clip?.Name == "sound/bgm/XF1");
        UIMgr.instance.CloseUI("SearchLoverUI");
        WaitFor(() => music.Clip?.Name == "sound/tarnholm_s");
    }

    private void ReadStory()
    {
        for (var storyScreen = Screen("SearchLoverPlotUI"); storyScreen.IsActive(); Host.Run(0.4f))
            Click(storyScreen, storyScreen.xSubObject("getGirlSp").ActiveInHierarchy ? "okBtn" : "anywhere");
    }
}
