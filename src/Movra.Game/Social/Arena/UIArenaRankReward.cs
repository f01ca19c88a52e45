namespace Movra.Game;

/// <summary>Lists the daily rewards for each range of arena ranks.</summary>
public class UIArenaRankReward : SocialScreen
{
    public static List<JsonTree> RankRanges =>
        [.. ConfigManager.GetConfig("cross_arena_ranking_reward").SubTrees().Select(static band => band.Row)];

    public static void Show() => Open("ArenaRankRewardUI");

    public static JsonTree GetRewards(JsonTree band)
    {
        var goods = new JsonTree();
        foreach (var (id, count) in band.SubTree("reward").Concat(band.SubTree("res")))
            goods[id] = count;
        return goods;
    }

    protected override void Draw() => List("RankContent").Refill(RankRanges, static (row, band) =>
        row.ShowRankRewards(band.GetInt("start_rank"), band.GetInt("end_rank"), GetRewards(band)));
}
