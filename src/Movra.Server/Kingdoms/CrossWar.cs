using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The war between kingdoms. For a day, lords can move their castles to other kingdoms, where they score a point for
/// each soldier they defeat. At the end, they get rewards for their own score and for that of their alliance.
/// </summary>
internal sealed class CrossWar : Feature
{
    public const string Event = "CROSS_WAR";

    private const int MinCastleLevel = 10;
    private const long NoticeTime = Calendar.SecondsPerDay, AftermathTime = 12 * Calendar.SecondsPerHour,
        BestNpcScore = 60_000;

    /// <summary>
    /// Returns the latest war's period until 12 hours after its end, then the next war's; null if there is none.
    /// </summary>
    public static Period? ShownPeriod(Transaction tx) =>
        tx.Calendar.Latest(Event) is { } last && tx.Now < last.End + AftermathTime ? last : tx.Calendar.Next(Event);

    public static bool IsAnnounced(Transaction tx) =>
        ShownPeriod(tx) is { } period && tx.Now >= period.Start - NoticeTime;

    public static Leaderboard BoardOf(Transaction tx, Period period) => new(tx, Event, period, BestNpcScore);

    public static int GroupingOf(string type) => type == "union" ? Leaderboard.ByAlliance : Leaderboard.ByLord;

    public static JsonObject View(Player lord) => ShownPeriod(lord.Tx) is not { } period ? [] : new JsonObject
    {
        ["pre_time"] = period.Start - NoticeTime, ["open_time"] = period.Start, ["end_time"] = period.End,
        ["back_time"] = period.End, ["total_end_time"] = period.End + AftermathTime, ["pre_kid"] = lord.Home.Kingdom,
        ["pk_arr"] =
        new JsonArray([.. Leaderboard.GetKingdoms(lord.Tables).Select(static kingdom => (JsonNode)kingdom)]),
        ["scores"] = BoardOf(lord.Tx, period).Standings(Leaderboard.ByKingdom)
            .ToJsonObject(static standing => $"{standing.ParticipantId}", static standing => standing.Value),
    };

    public static void Invade(Player lord, int kingdom)
    {
        var period = lord.RequirePeriod(Event);
        if (!Leaderboard.GetKingdoms(lord.Tables).Contains(kingdom) || kingdom == lord.Place.Kingdom
            || kingdom == lord.Home.Kingdom
            || AncientRealm.Contains(lord))
            throw RefusalException.Impossible();
        if (lord.FinishedLevel(Player.CastleSlot) < MinCastleLevel)
            throw new RefusalException("msg_crossbattle_castle");
        new StayAbroad(lord).CheckArmiesHome();
        lord.UseOrBuy("TRANSFER_RANDOM", 1);
        new StayAbroad(lord).Begin(lord.Tx.Cells.RandomFreePlace(kingdom, lord.Tx.Random), period.End);
    }

    public static void Withdraw(Player lord)
    {
        if (!IsInvading(lord))
            throw RefusalException.Impossible();
        new StayAbroad(lord).CheckArmiesHome();
        new StayAbroad(lord).End();
    }

    public override void AddLoginData(Player player, JsonObject data)
    {
        if (IsAnnounced(player.Tx))
            data["crossWarView"] = View(player);
    }

    public override void OnDeed(Player player, string deed, long amount, string target)
    {
        if (deed != Deed.Kill || !IsInvading(player) || player.Tx.Calendar.Running(Event) is not { } period)
            return;
        BoardOf(player.Tx, period).Add(player.Id, amount, nameof(AwardWar));
    }

    private static bool IsInvading(Player lord) => lord.IsAbroad && !AncientRealm.Contains(lord);

    [Scheduled]
    private static void AwardWar(Transaction tx, string number)
    {
        var board = BoardOf(tx, tx.Calendar.Find(Event, long.Parse(number))!.Value);
        foreach (var lord in board.Players())
            foreach (var (type, stages) in tx.Tables["cross_war_reward"])
                foreach (var (stage, row) in stages.Members())
                    if (board.ValueOf(lord, GroupingOf(type)) >= row.Long("target"))
                        lord.Award("letter_event_stage", row!["reward"], stage, "@word_" + Event);
    }
}
