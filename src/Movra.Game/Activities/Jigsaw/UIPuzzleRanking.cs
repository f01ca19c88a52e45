/*
 * Requests a jigsaw's ranking and draws the player's own result above the list of lords. Show
 * passes the picture's id in the view data, where Fetch reads it for each request. Both the
 * polling from OnShow and a change of tab go through Fetch to UpdateView.
 */
namespace Movra.Game;

/// <summary>Ranks the players by how fast they have solved a jigsaw, in the kingdom or worldwide.</summary>
public class UIPuzzleRanking : EventScreen
{
    private const string LocalTab = "Local";

    private UIToggleEx Tabs => xWidget<UIToggleEx>("TabInfo");

    public static void Show(string pictureId) =>
        UIMgr.instance.ShowUI("PuzzleRankingUI", JsonTree.Create("p_id", pictureId));

    /// <summary>
    /// A time below 1 second means that there is no record.
    /// </summary>
    public static string FormatBestTime(int seconds) =>
        NameValue("word_thebest", seconds < 1 ? Text("no_record") : NumberFormat.Duration(seconds));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Object.ShowBanner("puzzle");
        xSubObject("PersonalInfo").GetWidget<Picture>("Icon").Image = Player.GetMainActorController().lordAvatar;
        Tabs.SetTab(LocalTab);
        // Polling redraws without scrolling, so the player keeps their place. Only a change of tab
        // returns to the start.
        Poll(() => Fetch(UpdateView));
    }

    protected override void OnStart()
    {
        base.OnStart();
        Tabs.SetListener(() => Fetch(ranking =>
        {
            UpdateView(ranking);
            Object.ScrollToStart("ScrollView");
        }));
    }

    /// <summary>
    /// The tab is read at each call, so polling follows the player's choice. Kingdom 0 asks for the
    /// worldwide ranking.
    /// </summary>
    private void Fetch(UIEventCallback draw) => ZubActivityController.PuzzleRankView(
        viewData!.GetString("p_id"), Tabs.currentTab!.Name == LocalTab ? Player.GetZubPropController().k_lord : 0,
        WhileOpen(draw));

    private void UpdateView(JsonTree ranking)
    {
        var rank = ranking.GetInt("my_rank");
        SetText("PersonalBest", FormatBestTime(ranking.GetInt("my_num")));
        // A rank below 1 means unranked and gets its own text.
        SetText("PersonalRanking", rank < 1 ? Text("rankingList_tips2") : Text("clan_function_57", rank));
        List("list").Fill(ranking.GetSubJsonTreeList("rank_list"), static (row, lord) =>
        {
            var (flag, language) = (lord.GetString("country_code"), lord.GetString("unionLang"));
            // The name is looked up only if both codes are present.
            var languageName = flag.Length > 0 && language.Length > 0
                ? Table("union_language", language).GetString("name")
                : "";
            row.ShowRankedLord(lord, lord.GetString("gSName") + lord.GetString("name"), languageName,
                NumberFormat.Duration(lord.GetInt("spend_time")));
            row.SetActive("RankNoLabel", lord.GetInt("rank") > 0);
            if (flag.Length > 0)
                row.GetWidget<Sprite>("flag").SetSpriteName("flag_" + flag);
        });
    }
}
