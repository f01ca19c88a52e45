using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The rebuilding of the ancient realm during one period. Each stage progresses by itself and is complete after a fixed
/// time. Donations of players complete it sooner.
/// </summary>
internal sealed class Rebuilding
{
    private const int StageCount = 3;
    private const string Ghosts = "GHOST";

    private readonly Transaction _tx;
    private readonly Period _period;
    private readonly JsonObject _state;

    public Rebuilding(Transaction tx, Period period)
    {
        (_tx, _period) = (tx, period);
        var data = tx.WorldData("ancient");
        if (data.Long("works.run") != period.Number)
            data["works"] = new JsonObject { ["run"] = period.Number, ["stage"] = 1, ["start"] = period.Start };
        _state = data.GetOrAdd("works");
        while (Stage < StageCount && Value >= Target)
            BeginNextStage(Math.Min(tx.Now, End));
    }

    public bool IsFinished => Stage == StageCount && Value >= Target;

    public (int CompletedStages, long Next) Status => (CompletedStages, End + 1);

    public IEnumerable<JsonObject?> Buffs =>
        Enumerable.Range(1, CompletedStages).SelectMany(RowsOf).Select(static row => (JsonObject?)
            row.At("effect").Members()
                .ToJsonObject(effect => $"{row.Int("target_f")}_{effect.Key}", static effect =>
                    effect.Value!.DeepClone()));

    private JsonObject Rules => _tx.Tables["kelda_rule"];

    private int Stage => _state.Int("stage");

    private int CompletedStages => IsFinished ? StageCount : Stage - 1;

    private long Start => _state.Long("start");

    private long Donated => _state.Long("given");

    private long StageTime => Rules.Long("ancient_stage_time");

    private long Target => _tx.Tables["ancient_unity"].Long($"{Stage}.1.target_num");

    /// <summary>The time at which the current stage will be complete if nobody donates any more.</summary>
    private long End => Start + (Target - Donated) * StageTime / Target;

    /// <summary>The progress of the current stage, from donations and from the time that has passed.</summary>
    private long Value => Math.Min(Target, Donated + Target * (_tx.Now - Start) / StageTime);

    public JsonObject View(Player lord)
    {
        var own = lord.StateIn(_period);
        var recoverySeconds = Math.Max(0, own.Long("rested") - _tx.Now);
        var cooldown = Rules.Long("ancient_donate_cd");
        return new JsonObject
        {
            ["state"] = Stage, ["value"] = Value, ["stateEndTime"] = End, ["ghost"] = own.Long("ghost"),
            ["donateNum"] = Rules.Long("ancient_donate_limit") - (recoverySeconds + cooldown - 1) / cooldown,
            ["donateLastTime"] = recoverySeconds == 0 ? 0 : (recoverySeconds - 1) % cooldown + 1,
            ["territoryColor"] = new JsonArray(
                [.. _state.At("colours").Amounts()
                    .Select(static taken => new JsonObject { ["k"] = taken.Id, ["v"] = taken.Amount })]),
        };
    }

    public void Donate(Player lord, int stage, string item)
    {
        var own = lord.StateIn(_period);
        if (stage != Stage || IsFinished)
            throw new RefusalException("p3_finished_tips2");
        if (View(lord).Int("donateNum") < 1)
            throw new RefusalException("no_chance_donation");
        var cost = Rules.Long($"donate_cost_{Stage switch { 1 => "res", 2 => "ghost", _ => "g" }}.{item}");
        if (cost < 1)
            throw RefusalException.Impossible();
        if (item != Ghosts)
            lord.ChangeGoods(item, -cost);
        else
            own["ghost"] = own.Long("ghost") >= cost
                ? own.Long("ghost") - cost
                : throw new RefusalException("no_enough_item");
        own["rested"] = Math.Max(own.Long("rested"), _tx.Now) + Rules.Long("ancient_donate_cd");
        lord.Gain(Rules["ancient_donate_reward"]);
        lord.CountDeed(Deed.Rebuild);
        _state["given"] = Donated + Rules.Long("ancient_donate_hammer");
        if (Stage < StageCount && Value >= Target)
            BeginNextStage(_tx.Now);
        GiveStageRewards(lord);
    }

    /// <summary>Gives a lord in the realm the buffs and items of all stages completed since the last call.</summary>
    public void GiveStageRewards(Player lord)
    {
        var own = lord.StateIn(_period);
        for (var stage = own.Int("stages") + 1; stage <= CompletedStages; stage++)
        {
            own["stages"] = stage;
            foreach (var row in RowsOf(stage).Where(static row => row.Tree("reward") != null))
                lord.Award("letter_event_stage", row!["reward"], stage, "@word_" + _period.Name);
            lord.Recalculate();
        }
    }

    /// <summary>Returns a kingdom's colour; empty if it has none.</summary>
    public string ColourOf(int kingdom) =>
        _state.At("colours").Amounts().FirstOrDefault(taken => taken.Amount == kingdom).Id ?? "";

    public void ChooseColour(int kingdom, string colour)
    {
        if (!IsFinished || !_tx.Tables["ancient_honor_colour"].ContainsKey(colour) || ColourOf(kingdom) != "")
            throw RefusalException.Impossible();
        _state.Set("colours." + colour,
            _state.At("colours." + colour) is null ? kingdom : throw new RefusalException("msg_colour_taken"));
    }

    private IEnumerable<JsonNode?> RowsOf(int stage) =>
        _tx.Tables["ancient_unity"][$"{stage}"].Members().Select(static row => row.Value);

    private void BeginNextStage(long time) =>
        (_state["stage"], _state["start"], _state["given"]) = (Stage + 1, time, 0);
}
