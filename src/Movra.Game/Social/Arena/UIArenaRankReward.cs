namespace Movra.Game;

/// <summary>Lists the daily rewards for each range of arena ranks.</summary>
public class UIArenaRankReward : SocialScreen
{
    public static List<JsonTree> RankRanges =>
        [.. ConfigManager.GetConfig("cross_arena_ranking_reward").SubTrees().Select(static range => range.Row)];

    public static void Show() => Open("ArenaRankRewardUI");

    public static JsonTree GetRewards(JsonTree range)
    {
        var rewards = new JsonTree();
        foreach (var (id, count) in range.SubTree("reward").Concat(range.SubTree("res")))
            rewards[id] = count;
        return rewards;
    }

    protected override void Draw() => List("RankContent").Refill(RankRanges, static (row, range) =>
        row.ShowRankRewards(range.GetInt("start_rank"), range.GetInt("end_rank"), GetRewards(range)));
}
