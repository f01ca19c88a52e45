namespace Movra.Game;

/// <summary>Shows the best lords or alliances of the last rebel attacks.</summary>
public class UIHistoryRank : SocialScreen
{
    private const int ShownAttacks = 3;

    public static void Show(JsonTree msg) => UIMgr.instance.ShowUI("HistoryRankUI", msg);

    protected override void Draw()
    {
        var isOfAlliances = Args.GetInt("type") == 2;
        var events = Args.SubTree("rank_list").SubTrees().Select(static past => past.Row)
            .Concat(Enumerable.Repeat(JsonTree.Empty, ShownAttacks));
        List("Info").Refill([.. events.Take(ShownAttacks)], (block, past) =>
        {
            block.SetText("TitleName",
                $"{Text(isOfAlliances ? "clan_points_ranking" : "word_RIPoints")} ({past.GetString("time", "-")})");
            block.List("List").Fill(past.GetSubJsonTreeList("rank"), (row, entry) =>
            {
                row.SetRankNo(entry.GetInt("rank"), entry.GetInt("rank"));
                row.SetText("Des",
                    WithAllianceTag(entry.GetString("gSName"), entry.GetString(isOfAlliances ? "gName" : "name")));
            });
        });
    }
}
