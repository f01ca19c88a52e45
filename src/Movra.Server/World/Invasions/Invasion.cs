using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>For a day a boss stands in each kingdom. He is hunted like any monster, and the damage is ranked.</summary>
internal static class Invasion
{
    public const string Event = "WORLD_BOSS";

    /// <summary>Marks his cell.</summary>
    public const string Mark = "invader";

    private const int Awake = 1, Asleep = 2, Slain = 3, Escaped = 4;

    /// <summary>He appears near the lord of a kingdom who first asks for him.</summary>
    public static JsonObject View(Player lord)
    {
        var turn = lord.Turn;
        var last = lord.Turn.Calendar.Latest(Event);
        var state = last is { } known ? StateOf(turn, known, lord.Home.Kingdom) : [];
        if (last is not { } run || !run.Holds(turn.Now))
            return last?.End + Calendar.Hour is { } told && told > turn.Now && !state.ContainsKey("slayer")
                ? Phase(Escaped, told)
                : Phase(Asleep, turn.Calendar.Next(Event)!.Value.Start);
        if (state.ContainsKey("slayer"))
            return Phase(Slain, run.End);
        if (!state.ContainsKey("place") && turn.Cells.FreeNear(lord.Home) is { } free)
        {
            var row = turn.Tables["kelda_monster"][Rules(turn).Text("monster")];
            turn.Cells.PutForToday(new Cell(
                free, CellKind.Monster,
                new JsonObject { ["type"] = row.Int("type"), ["lv"] = row.Int("monster_lv"), [Mark] = 1 }));
            state["place"] = $"{free}";
        }
        var view = Phase(Awake, run.End);
        view["boss_hp"] = 100;
        if (!state.ContainsKey("place"))
            return view;
        var boss = turn.Cells.At(Place.Parse(state.Text("place")));
        if ((long?)boss.Data["life"] is { } life)
            view["boss_hp"] = Math.Ceiling(1000.0 * life / HuntMarch.RowOf(turn.Tables, boss).Number("life")) / 10;
        if (boss.Place.Kingdom == lord.Place.Kingdom)
            (view["x"], view["y"]) = (boss.Place.X, boss.Place.Y);
        return view;

        JsonObject Phase(int phase, long end) => new() { ["fn"] = phase, ["last_time"] = end - turn.Now };
    }

    public static Contest Board(Turn turn, Period run) => new(turn, Event, run, Rules(turn).Number("rivals_best"));

    public static void Hit(Player lord, Place place, long damage, bool isLastBlow)
    {
        if (lord.Turn.Calendar.Running(Event) is not { } run)
            return;
        Board(lord.Turn, run).Add(lord.Id, damage, nameof(AwardInvasion));
        if (!isLastBlow)
            return;
        StateOf(lord.Turn, run, place.Kingdom)["slayer"] = lord.Id;
        lord.Award("letter_last_blow", lord.Tables["kelda_monster_rank"].At("kill.1.reward"));
    }

    [Due]
    private static void AwardInvasion(Turn turn, string number) =>
        Board(turn, turn.Calendar.Run(Event, long.Parse(number))!.Value)
            .AwardLordsAndAlliances(turn.Tables["kelda_monster_rank"]);

    private static JsonNode? Rules(Turn turn) => turn.Tables["invasions"]["boss"];

    private static JsonObject StateOf(Turn turn, Period run, int kingdom)
    {
        var kingdoms = turn.Fact("invasion");
        if (kingdoms[$"{kingdom}"].Number("run") != run.Number)
            kingdoms[$"{kingdom}"] = new JsonObject { ["run"] = run.Number };
        return kingdoms.Need($"{kingdom}");
    }
}
