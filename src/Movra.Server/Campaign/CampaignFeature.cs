using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Gives new players their progress in the campaign, and keeps the daily counters up to date.</summary>
internal sealed class CampaignFeature : Feature
{
    /// <summary>
    /// Gives a new player about two won levels for each level of his castle, and an idle chest that has been filling
    /// for six hours.
    /// </summary>
    public override void InitializePlayer(Player player, JsonObject stage)
    {
        var campaign = new Campaign(player);
        var castleLevel = stage.Int("castle");
        foreach (var (id, _) in player.Tables["barrier"]
            .Where(level => level.Value.Int("sort") <= Math.Min(55, 2 * (castleLevel - 1))))
        {
            campaign.View["dungeon"] = id;
            campaign.View["gj_start_time"] = player.Now - 6 * Calendar.SecondsPerHour;
            if (!player.IsNpc)
                campaign.View.Set("star." + id, 3);
        }
        campaign.CatchUp();
    }

    public override void CatchUp(Player player) => new Campaign(player).CatchUp();

    /// <summary>
    /// Reports how often the player has collected quick idle rewards today, and when this count is reset.
    /// </summary>
    public override IEnumerable<(string Path, long Count)> ClientCounts(Player player, Predicate<string> isAsked) =>
        !isAsked(Deed.Login) ? []
            : ((string[])["get_reward_times", "end_time"])
                .Select(key => ("dungeonView." + key, new Campaign(player).View.Long(key)));

    public override void Summarize(Player player, JsonObject looks) =>
        (looks["pass"], looks["pass_time"]) = (new Campaign(player).LevelsWon, player.ServerData.Long("pass_time"));

    /// <summary>Returns how many levels the player has won or, for a given level, 1 if he has won it.</summary>
    [Measure]
    private static long CampaignLevels(Player player, string level)
    {
        var won = new Campaign(player).LevelsWon;
        return level == "" ? won : won >= player.Tables["barrier"].Int(level + ".sort") ? 1 : 0;
    }
}
