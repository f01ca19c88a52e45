/*
 * Shows one ranking at a time, identified by its kind and participant type. Both rows of tabs lead
 * to SelectRanking, which stores the pair, clears the list and calls Fetch; polling calls Fetch
 * again for the current pair. Replies are drawn by UpdateRankContent only if their pair is still
 * selected.
 */
namespace Movra.Game;

/// <summary>The rankings of the ancient realm by honour or kills, for players, alliances and kingdoms.</summary>
public class UIRankAncientHonor : RealmScreen
{
    private const int Kills = 2, MaxRank = 200;

    private int m_rank_type = 1, m_task_type;

    private UIToggleEx KindTabs => xWidget<UIToggleEx>("ToggleType");

    private UIToggleEx ParticipantTabs => xWidget<UIToggleEx>("Toggle");

    public static void Show() => Open("RankAncientHonorUI");

    public override void UpdateUI()
    {
        ShowPeriod(World.GetAncientRankStartTime(), World.GetAncientRankEndTime());
        // No participant type is 0, so the comparison in SelectRanking fails and the first ranking
        // is drawn even if the kind is unchanged.
        m_task_type = 0;
        SelectRanking(m_rank_type, 1);
        Poll(Fetch);
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("DetailBtn", () => UIAncientTaskRankReward.ShowHonorRankReward(m_task_type));
        // Tapping the current kind keeps the participant type, so SelectRanking returns early.
        // Another kind starts with players again.
        KindTabs.SetListener(() =>
            SelectRanking(KindTabs.currentTab!.Name.AsNumber(), KindTabs.currentTab.Name == $"{m_rank_type}"
                ? m_task_type : 1));
        ParticipantTabs.SetListener(() => SelectRanking(m_rank_type, ParticipantTabs.currentTab!.Name.AsNumber()));
    }

    private void SelectRanking(int kind, int participantType)
    {
        if ((kind, participantType) == (m_rank_type, m_task_type))
            return;
        (m_rank_type, m_task_type) = (kind, participantType);
        KindTabs.SetTab($"{kind}", false);
        ParticipantTabs.SetTab($"{participantType}", false);
        SetActive("DetailBtn", kind != Kills);
        SetText("SubTitle3", Text(kind == Kills ? "word_number" : "point_honor"));
        // Empties the list at once, so that the old rows do not stand under the new headings while
        // the request runs.
        UpdateRankContent(JsonTree.Empty);
        Object.ScrollToStart("ScrollView");
        Fetch();
    }

    private void Fetch()
    {
        // Remembers what was asked for. If the player switches from honour to kills before the
        // honour reply arrives, that reply is dropped.
        var (kind, participantType) = (m_rank_type, m_task_type);
        if (!World.IsOpenAncient())
            return;
        var onReply = WhileOpen(reply =>
        {
            if ((kind, participantType) == (m_rank_type, m_task_type))
                UpdateRankContent(reply);
        });
        if (kind == Kills)
            WorldController.RequestAncientKillRank(participantType, onReply);
        else
            WorldController.RequestHonorRank(participantType, onReply);
    }

    private void UpdateRankContent(JsonTree ranking)
    {
        var rows = ranking.GetSubJsonTreeList("rank_list");
        var rankList = RankingFormat.FindByCode(RankingFormat.GetAncientRealmCode(m_task_type));
        var ownRank = ranking.GetInt("my_rank");
        List("list").Fill(rows, (view, row) =>
        {
            rankList.Draw(view, row, World.GetHomeKid());
            if (m_task_type == 1)
                DrawPortrait(view, row);
        });
        // Also shown while the first reply is pending, since the list is then empty.
        SetActive("label_no_rank", rows.Count == 0);
        // Rank 200 is shown as "200", while 0 or 201 becomes "200+". Before a reply the label
        // stays blank.
        SetText("MyRankingNo",
            ranking.IsEmpty
            ? "" : Text("clan_function_57", ownRank is > 0 and <= MaxRank ? $"{ownRank}" : $"{MaxRank}+"));
        SetActive("Tip", !ranking.IsEmpty && m_rank_type != Kills);
    }
}
