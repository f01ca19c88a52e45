using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>One lord's share of a side in a battle, or something wild.</summary>
/// <param name="Name">Of what is wild, "@" and the key of its text.</param>
/// <param name="March">Null for those who stand in their city, with its traps among the soldiers.</param>
internal sealed record Force(string Name, Army Army, Player? Lord = null, March? March = null, long WildMight = 0)
{
    /// <summary>Whom it has lost in the battle. Traps are only ever wounded.</summary>
    public List<(string Id, long Wounded, long Dead)> Fallen { get; } = [];

    /// <summary>Traps don't count.</summary>
    public IEnumerable<(string Id, long Wounded, long Dead)> FallenSoldiers =>
        Fallen.Where(kind => Lord!.SoldierRow(kind.Id).Int("type") != 0);

    /// <summary>How many soldiers its enemies have beaten.</summary>
    public long Beaten => FallenSoldiers.Sum(static kind => kind.Wounded + kind.Dead);

    public static Force Of(March march) => new(march.Lord.Name, march.Army, march.Lord, march);

    public static Force Wild(string nameKey, long might) => new("@" + nameKey, Army.None, WildMight: might);

    public static Force AtHome(Player lord) => new(
        lord.Name,
        new Army(
            [.. lord.SoldiersAtHome, .. new Wall(lord).ReadyTraps],
            [.. new Wall(lord).View["formation"].Members().Select(place => $"{place.Value}")
                .Where(id => lord.FindHero(id)?.Record.Int("march") == 0)]),
        lord);

    /// <param name="shareOf">How much of the enemy is of a type of soldiers.</param>
    public double Might(Func<int, double> shareOf)
    {
        if (Lord is not { } lord)
            return WildMight;
        var rules = lord.Tables["field_battle"];
        var common = 1 + Buffs("10") + new WarFever(lord).Bonus;
        var front = rules.Int($"formations.{Math.Max(1, lord.Data.Int("soldier_formation"))}.front");
        return Army.Heroes.Sum(hero => lord.HeroOf(hero).Power) + Army.Soldiers.Sum(kind =>
        {
            var row = lord.SoldierRow(kind.Id);
            var edge = row["feature"].Members()
                .Sum(feature => (double)feature.Value! * shareOf(rules.Int("prey." + feature.Key)))
                * (row.Int("type") == front ? 2 : 1)
                + rules.Real("trap_edge") * shareOf(rules.Int("prey." + row.Text("restrain_arm")));
            return kind.Amount * Worth(row, rules["worth"]) * (common + Buffs(row.Text("type")) + edge);
        });

        double Buffs(string holder) => rules["buffs"]!.AsArray().Sum(buff => Army.Buff(lord, $"{holder}_{buff}"));
    }

    /// <summary>The might of one soldier or trap, from what the players are told of it.</summary>
    private static double Worth(JsonNode row, JsonNode? rules)
    {
        var values = row["property"];
        var attack = (values.Real("atk_p") + values.Real("atk_m")) * values.Real("spd_a")
            * (1 + rules.Real("reach") * (values.Real("ran_h") - 1));
        var worth = attack * rules.Real("attack")
            + (values.Real("def_p") + values.Real("def_m")) * rules.Real("defence")
            + (values.Real("hp_max") + values.Real("hp")) * rules.Real("life");
        return row.Int("type") == 0 ? worth * rules.Real("trap") : worth;
    }

    public void Lose(double share)
    {
        if (Lord is not { } lord)
            return;
        Raids.BeforeLosses(lord);
        var losses = Army.Soldiers.Select(kind => (kind.Id, Amount: (long)Math.Floor(kind.Amount * share + 1e-9)))
            .Where(kind => kind.Amount > 0)
            .ToLookup(kind => lord.SoldierRow(kind.Id).Int("type") == 0);
        new Wall(lord).DamageTraps(losses[true]);
        Fallen.AddRange(
            [.. lord.LoseSoldiers(losses[false], areAway: March != null),
                .. losses[true].Select(traps => (traps.Id, traps.Amount, 0L))]);
        March?.Army = Army with
        {
            Soldiers = Army.Soldiers.ConvertAll(
                kind => (kind.Id, kind.Amount - losses[false].FirstOrDefault(lost => lost.Id == kind.Id).Amount)),
        };
    }

    /// <summary>For reports.</summary>
    /// <param name="seeming">How many times as many soldiers are seen.</param>
    public JsonObject View(int seeming = 1) => new()
    {
        ["name"] = Name, ["uid"] = Lord?.Uidk, ["head"] = Lord?.Data.Text("lord.head"), ["tag"] = Lord?.Alliance?.Tag,
        ["heroes"] = Army.Heroes.Select(hero => (hero, (long)Lord!.HeroOf(hero).Level)).ToTree(),
        ["soldiers"] = Army.Soldiers.Select(kind => (kind.Id, seeming * kind.Amount)).ToTree(),
        ["wounded"] = Fallen.Select(kind => (kind.Id, kind.Wounded)).ToTree(),
        ["dead"] = Fallen.Select(kind => (kind.Id, kind.Dead)).ToTree(),
    };
}
