namespace Movra.Game;

/// <summary>Shows the best lords or alliances of the last rebel attacks.</summary>
public class UIHistoryRank : SocialScreen
{
    private const int ShownAttacks = 3;

    public static void Show(JsonTree msg) => UIMgr.instance.ShowUI("HistoryRankUI", msg);

    protected override void Draw()
    {
        var isOfAlliances = Args.GetInt("type") == 2;
        var attacks = Args.SubTree("rank_list").SubTrees().Select(static attack => attack.Row)
            .Concat(Enumerable.Repeat(JsonTree.Empty, ShownAttacks));
        List("Info").Refill([.. attacks.Take(ShownAttacks)], (block, attack) =>
        {
            block.SetText("TitleName",
                $"{Text(isOfAlliances ? "clan_points_ranking" : "word_RIPoints")} ({attack.GetString("time", "-")})");
            block.List("List").Fill(attack.GetSubJsonTreeList("rank"), (row, entry) =>
            {
                row.SetRankNo(entry.GetInt("rank"), entry.GetInt("rank"));
                row.SetText("Des",
                    WithAllianceTag(entry.GetString("gSName"), entry.GetString(isOfAlliances ? "gName" : "name")));
            });
        });
    }
}
