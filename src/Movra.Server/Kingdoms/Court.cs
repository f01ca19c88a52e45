using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Gives lords the buffs of the titles that their king has granted them, and the buffs that he has bought for the whole
/// kingdom.
/// </summary>
internal sealed class Court : Feature
{
    /// <summary>
    /// The key of the record that says who granted a lord's title, and when. The panel of the lord's castle on the map
    /// shows both.
    /// </summary>
    public const string TitleGrant = "title_grant";

    /// <summary>Returns the lords of a kingdom to whom its king has granted a title.</summary>
    public static List<LordSummary> GetTitledLords(Transaction tx, int kingdom) =>
        tx.Lords.Where($"looks ->> 'titleId' > @0 AND {Leaderboard.HomeKingdomSql} = @1", Throne.KingsTitle, kingdom);

    public static void RevokeTitles(Transaction tx, int kingdom, int? title = null)
    {
        foreach (var lord in GetTitledLords(tx, kingdom)
            .Where(lord => title is null || lord.Looks.Int("titleId") == title))
            Throne.SetTitle(tx.GetPlayer(lord.Id), 0);
    }

    /// <summary>Returns the ids of the kingdom's active buffs with the times at which they end.</summary>
    public static IEnumerable<(string Id, long End)> KingdomBuffs(Transaction tx, int kingdom) =>
        tx.WorldData("blessings")[$"{kingdom}"].Amounts().Where(buff => buff.Amount > tx.Now);

    public static void BuyKingdomBuff(Player king, string id)
    {
        var tx = king.Tx;
        var row = king.Tables["kelda_kingdom_buff"][id] ?? throw RefusalException.Impossible();
        if (KingdomBuffs(tx, king.Home.Kingdom).Any(running => running.Id == id))
            throw new RefusalException("msg_kingdom_running");
        king.ChangeGoods("D", -row.Long("cost.D"));
        tx.WorldData("blessings").Set($"{king.Home.Kingdom}.{id}", tx.Now + row.Long("time"));
        foreach (var lord in tx.Services.Sockets.ConnectedPlayerIds.Append(king.Id).Distinct().ToList())
            UpdateBuffs(tx.GetPlayer(lord));
    }

    /// <summary>Puts as many NPCs into the new player's prison as "prisoners" in his starting state says.</summary>
    public override void InitializePlayer(Player player, JsonObject stage)
    {
        if (stage.Int("prisoners") is not (> 0 and var count))
            return;
        foreach (var lord in player.Tx.Lords.Where(
            "id >= @0 AND kingdom = @1 AND alliance = 0 AND id NOT IN (SELECT id FROM players) ORDER BY id DESC LIMIT @2",
            Lords.FirstNpcId, player.Place.Kingdom, count))
            new Prison(player).Imprison(player.Tx.GetPlayer(lord.Id));
    }

    public override void Summarize(Player player, JsonObject looks)
    {
        if (player.Data.Int("lord.titleId") > Throne.KingsTitle && player.ServerData.Tree(TitleGrant) is { } grant)
            looks[TitleGrant] = grant.DeepClone();
    }

    public override void CatchUp(Player player) => UpdateBuffs(player);

    public override IEnumerable<long> EndTimes(Player player) =>
        KingdomBuffs(player.Tx, player.Home.Kingdom).Select(static buff => buff.End);

    public override void OnCrowned(Player king, long formerKing) => RevokeTitles(king.Tx, king.Home.Kingdom);

    public override IEnumerable<JsonObject?> Buffs(Player player) =>
    [
        .. from entry in player.Tables["kelda_kingdom_title_new"][player.Data.Text("lord.titleId")].Members()
           let sign = entry.Value.Int("judge") == 1 ? 1 : -1
           select entry.Value.At("effect_show").Members().ToJsonObject(
               effect => $"{entry.Value.Int("target_f")}_{effect.Key}",
               effect => sign * entry.Value.Double("effect_show." + effect.Key)),
        .. KingdomBuffs(player.Tx, player.Home.Kingdom)
            .Select(running => player.Tables["kelda_kingdom_buff"].Tree(running.Id + ".effect")),
    ];

    /// <summary>
    /// Recalculates a lord's buffs if one of the kingdom's buffs has begun or ended since the last call.
    /// </summary>
    private static void UpdateBuffs(Player lord)
    {
        var running = string.Join(',', KingdomBuffs(lord.Tx, lord.Home.Kingdom).Select(static buff => buff.Id));
        if (lord.ServerData.Text("blessings") == running)
            return;
        lord.ServerData["blessings"] = running;
        lord.Recalculate();
    }
}
