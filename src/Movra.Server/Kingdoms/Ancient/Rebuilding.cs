using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The donations of one run of the ancient realm. The seeded lords fill each stage just within its time; what players
/// give ends it sooner.
/// </summary>
internal sealed class Rebuilding
{
    private const int Stages = 3;
    private const string Ghosts = "GHOST";

    private readonly Turn _turn;
    private readonly Period _run;
    private readonly JsonObject _state;

    public Rebuilding(Turn turn, Period run)
    {
        (_turn, _run) = (turn, run);
        var fact = turn.Fact("ancient");
        if (fact.Number("works.run") != run.Number)
            fact["works"] = new JsonObject { ["run"] = run.Number, ["stage"] = 1, ["start"] = run.Start };
        _state = fact.Need("works");
        while (Stage < Stages && Value >= Target)
            BeginNext(Math.Min(turn.Now, End));
    }

    public bool IsFinished => Stage == Stages && Value >= Target;

    public (int Done, long Next) Current => (Done, End + 1);

    public IEnumerable<JsonObject?> Buffs =>
        Enumerable.Range(1, Done).SelectMany(RowsOf).Select(static row => (JsonObject?)
            row.At("effect").Members()
                .Keyed(effect => $"{row.Int("target_f")}_{effect.Key}", static effect => effect.Value!.DeepClone()));

    private JsonObject Rules => _turn.Tables["kelda_rule"];

    private int Stage => _state.Int("stage");

    private int Done => IsFinished ? Stages : Stage - 1;

    private long Start => _state.Number("start");

    private long Given => _state.Number("given");

    private long StageTime => Rules.Number("ancient_stage_time");

    private long Target => _turn.Tables["ancient_unity"].Number($"{Stage}.1.target_num");

    private long End => Start + (Target - Given) * StageTime / Target;

    private long Value => Math.Min(Target, Given + Target * (_turn.Now - Start) / StageTime);

    public JsonObject View(Player lord)
    {
        var own = lord.StateIn(_run);
        var resting = Math.Max(0, own.Number("rested") - _turn.Now);
        var pause = Rules.Number("ancient_donate_cd");
        return new JsonObject
        {
            ["state"] = Stage, ["value"] = Value, ["stateEndTime"] = End, ["ghost"] = own.Number("ghost"),
            ["donateNum"] = Rules.Number("ancient_donate_limit") - (resting + pause - 1) / pause,
            ["donateLastTime"] = resting == 0 ? 0 : (resting - 1) % pause + 1,
            ["territoryColor"] = new JsonArray(
                [.. _state.At("colours").Amounts()
                    .Select(static taken => new JsonObject { ["k"] = taken.Id, ["v"] = taken.Amount })]),
        };
    }

    public void Donate(Player lord, int stage, string item)
    {
        var own = lord.StateIn(_run);
        if (stage != Stage || IsFinished)
            throw new Refusal("p3_finished_tips2");
        if (View(lord).Int("donateNum") < 1)
            throw new Refusal("no_chance_donation");
        var cost = Rules.Number($"donate_cost_{Stage switch { 1 => "res", 2 => "ghost", _ => "g" }}.{item}");
        if (cost < 1)
            throw Refusal.Impossible();
        if (item != Ghosts)
            lord.Change(item, -cost);
        else
            own["ghost"] = own.Number("ghost") >= cost
                ? own.Number("ghost") - cost
                : throw new Refusal("no_enough_item");
        own["rested"] = Math.Max(own.Number("rested"), _turn.Now) + Rules.Number("ancient_donate_cd");
        lord.Gain(Rules["ancient_donate_reward"]);
        lord.Did(Deed.Rebuild);
        _state["given"] = Given + Rules.Number("ancient_donate_hammer");
        if (Stage < Stages && Value >= Target)
            BeginNext(_turn.Now);
        Share(lord);
    }

    /// <summary>
    /// Gives a lord in the realm the buffs and items of the stages that have been done since he was last seen.
    /// </summary>
    public void Share(Player lord)
    {
        var own = lord.StateIn(_run);
        for (var stage = own.Int("stages") + 1; stage <= Done; stage++)
        {
            own["stages"] = stage;
            foreach (var row in RowsOf(stage).Where(static row => row.Tree("reward") != null))
                lord.Award("letter_event_stage", row!["reward"], stage, "@word_" + _run.Name);
            lord.Recount();
        }
    }

    /// <summary>Empty while the kingdom has none.</summary>
    public string ColourOf(int kingdom) =>
        _state.At("colours").Amounts().FirstOrDefault(taken => taken.Amount == kingdom).Id ?? "";

    public void TakeColour(int kingdom, string colour)
    {
        if (!IsFinished || !_turn.Tables["ancient_honor_colour"].ContainsKey(colour) || ColourOf(kingdom) != "")
            throw Refusal.Impossible();
        _state.Set("colours." + colour,
            _state.At("colours." + colour) is null ? kingdom : throw new Refusal("msg_colour_taken"));
    }

    private IEnumerable<JsonNode?> RowsOf(int stage) =>
        _turn.Tables["ancient_unity"][$"{stage}"].Members().Select(static row => row.Value);

    private void BeginNext(long time) => (_state["stage"], _state["start"], _state["given"]) = (Stage + 1, time, 0);
}
