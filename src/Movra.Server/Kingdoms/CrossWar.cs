using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// For a day castles may move into other kingdoms, where each soldier they defeat is a point. It pays at its end.
/// </summary>
internal sealed class CrossWar : Feature
{
    public const string Event = "CROSS_WAR";

    private const int CastleNeeded = 10;
    private const long Announced = Calendar.Day, WoundUp = 12 * Calendar.Hour, BestRival = 60_000;

    /// <summary>The war that is being fought or wound up, else the next.</summary>
    public static Period? Shown(Turn turn) =>
        turn.Calendar.Latest(Event) is { } last && turn.Now < last.End + WoundUp ? last : turn.Calendar.Next(Event);

    public static bool IsKnown(Turn turn) => Shown(turn) is { } run && turn.Now >= run.Start - Announced;

    public static Contest BoardOf(Turn turn, Period run) => new(turn, Event, run, BestRival);

    public static int ScopeOf(string type) => type == "union" ? Contest.Alliances : Contest.Lords;

    public static JsonObject View(Player lord) => Shown(lord.Turn) is not { } run ? [] : new JsonObject
    {
        ["pre_time"] = run.Start - Announced, ["open_time"] = run.Start, ["end_time"] = run.End,
        ["back_time"] = run.End, ["total_end_time"] = run.End + WoundUp, ["pre_kid"] = lord.Home.Kingdom,
        ["pk_arr"] = new JsonArray([.. Contest.Rivals(lord.Tables).Select(static kingdom => (JsonNode)kingdom)]),
        ["scores"] = BoardOf(lord.Turn, run).Places(Contest.Kingdoms)
            .Keyed(static place => $"{place.Who}", static place => place.Value),
    };

    public static void Invade(Player lord, int kingdom)
    {
        var run = lord.InEvent(Event);
        if (!Contest.Rivals(lord.Tables).Contains(kingdom) || kingdom == lord.Place.Kingdom
            || kingdom == lord.Home.Kingdom
            || AncientRealm.Holds(lord))
            throw Refusal.Impossible();
        if (lord.FinishedLevel(Player.Castle) < CastleNeeded)
            throw new Refusal("msg_crossbattle_castle");
        new StayAbroad(lord).NeedArmiesHome();
        lord.UseOrBuy("TRANSFER_RANDOM", 1);
        new StayAbroad(lord).Begin(lord.Turn.Cells.FreePlace(kingdom, lord.Turn.Dice), run.End);
    }

    public static void Withdraw(Player lord)
    {
        if (!IsInvading(lord))
            throw Refusal.Impossible();
        new StayAbroad(lord).NeedArmiesHome();
        new StayAbroad(lord).End();
    }

    public override void AddLoginData(Player player, JsonObject data)
    {
        if (IsKnown(player.Turn))
            data["crossWarView"] = View(player);
    }

    public override void OnDeed(Player player, string deed, long amount, string target)
    {
        if (deed != Deed.Kill || !IsInvading(player) || player.Turn.Calendar.Running(Event) is not { } run)
            return;
        BoardOf(player.Turn, run).Add(player.Id, amount, nameof(AwardWar));
    }

    private static bool IsInvading(Player lord) => lord.IsAbroad && !AncientRealm.Holds(lord);

    [Due]
    private static void AwardWar(Turn turn, string number)
    {
        var board = BoardOf(turn, turn.Calendar.Run(Event, long.Parse(number))!.Value);
        foreach (var lord in board.Players())
            foreach (var (type, stages) in turn.Tables["cross_war_reward"])
                foreach (var (stage, row) in stages.Members())
                    if (board.ValueOf(lord, ScopeOf(type)) >= row.Number("target"))
                        lord.Award("letter_event_stage", row!["reward"], stage, "@word_" + Event);
    }
}
