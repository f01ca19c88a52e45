using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>What a king's acts do to lords: the buffs of their titles, and those that he has bought for all.</summary>
internal sealed class Court : Feature
{
    /// <summary>Who gave a lord his title and when, as his castle's panel tells it.</summary>
    public const string Grant = "title_grant";

    /// <summary>The lords of a kingdom who have a title from its king.</summary>
    public static List<LordSummary> Titled(Turn turn, int kingdom) =>
        turn.Lords.Where($"looks ->> 'titleId' > @0 AND {Contest.HomeOfLord} = @1", Throne.KingsTitle, kingdom);

    public static void Revoke(Turn turn, int kingdom, int? title = null)
    {
        foreach (var lord in Titled(turn, kingdom).Where(lord => title is null || lord.Looks.Int("titleId") == title))
            Throne.SetTitle(turn.PlayerOf(lord.Id), 0);
    }

    /// <summary>The ends of the kingdom's buffs that run, by their rows.</summary>
    public static IEnumerable<(string Id, long End)> Blessings(Turn turn, int kingdom) =>
        turn.Fact("blessings")[$"{kingdom}"].Amounts().Where(blessing => blessing.Amount > turn.Now);

    public static void Bless(Player king, string id)
    {
        var turn = king.Turn;
        var row = king.Tables["kelda_kingdom_buff"][id] ?? throw Refusal.Impossible();
        if (Blessings(turn, king.Home.Kingdom).Any(running => running.Id == id))
            throw new Refusal("msg_kingdom_running");
        king.Change("D", -row.Number("cost.D"));
        turn.Fact("blessings").Set($"{king.Home.Kingdom}.{id}", turn.Now + row.Number("time"));
        foreach (var lord in turn.Services.Sockets.Connected.Append(king.Id).Distinct().ToList())
            Follow(turn.PlayerOf(lord));
    }

    public override void Stage(Player player, JsonObject recipe)
    {
        if (recipe.Int("prisoners") is not (> 0 and var count))
            return;
        foreach (var lord in player.Turn.Lords.Where(
            "id >= @0 AND kingdom = @1 AND alliance = 0 AND id NOT IN (SELECT id FROM players) ORDER BY id DESC LIMIT @2",
            Lords.FirstSeeded, player.Place.Kingdom, count))
            new Prison(player).Take(player.Turn.PlayerOf(lord.Id));
    }

    public override void Summarize(Player player, JsonObject looks)
    {
        if (player.Data.Int("lord.titleId") > Throne.KingsTitle && player.Own.Tree(Grant) is { } grant)
            looks[Grant] = grant.DeepClone();
    }

    public override void CatchUp(Player player) => Follow(player);

    public override IEnumerable<long> Ends(Player player) =>
        Blessings(player.Turn, player.Home.Kingdom).Select(static blessing => blessing.End);

    public override void OnCrowned(Player king, long formerKing) => Revoke(king.Turn, king.Home.Kingdom);

    public override IEnumerable<JsonObject?> Buffs(Player player) =>
    [
        .. from entry in player.Tables["kelda_kingdom_title_new"][player.Data.Text("lord.titleId")].Members()
           let sign = entry.Value.Int("judge") == 1 ? 1 : -1
           select entry.Value.At("effect_show").Members().Keyed(
               effect => $"{entry.Value.Int("target_f")}_{effect.Key}",
               effect => sign * entry.Value.Real("effect_show." + effect.Key)),
        .. Blessings(player.Turn, player.Home.Kingdom)
            .Select(running => player.Tables["kelda_kingdom_buff"].Tree(running.Id + ".effect")),
    ];

    /// <summary>
    /// Counts a lord's buffs anew when one of the kingdom's has begun or ended since he was last seen.
    /// </summary>
    private static void Follow(Player lord)
    {
        var running = string.Join(',', Blessings(lord.Turn, lord.Home.Kingdom).Select(static blessing => blessing.Id));
        if (lord.Own.Text("blessings") == running)
            return;
        lord.Own["blessings"] = running;
        lord.Recount();
    }
}
