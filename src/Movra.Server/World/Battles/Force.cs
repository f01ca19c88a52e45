using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>An army in a battle, or wild opponents such as monsters, who have no lord.</summary>
/// <param name="Name">The lord's name; for wild opponents, "@" and the localisation key of their name.</param>
/// <param name="March">The army's march; null for wild opponents, and for soldiers and traps that defend their own
/// castle.</param>
internal sealed record Force(string Name, Army Army, Player? Lord = null, March? March = null, long WildMight = 0)
{
    /// <summary>
    /// The soldiers and traps that the force has lost. Damaged traps count as wounded, never as dead.
    /// </summary>
    public List<(string Id, long Wounded, long Dead)> Casualties { get; } = [];

    /// <summary>The casualties without the traps.</summary>
    public IEnumerable<(string Id, long Wounded, long Dead)> SoldierCasualties =>
        Casualties.Where(kind => Lord!.SoldierRow(kind.Id).Int("type") != 0);

    /// <summary>The number of soldiers wounded or killed.</summary>
    public long CasualtyCount => SoldierCasualties.Sum(static kind => kind.Wounded + kind.Dead);

    public static Force Of(March march) => new(march.Lord.Name, march.Army, march.Lord, march);

    public static Force Wild(string nameKey, long might) => new("@" + nameKey, Army.None, WildMight: might);

    public static Force AtHome(Player lord) => new(
        lord.Name,
        new Army(
            [.. lord.SoldiersAtHome, .. new Wall(lord).ReadyTraps],
            [.. new Wall(lord).View["formation"].Members().Select(place => $"{place.Value}")
                .Where(id => lord.FindHero(id)?.Record.Int("march") == 0)]),
        lord);

    /// <param name="shareOf">Returns the share of the enemy's soldiers that are of the given type.</param>
    public double Might(Func<int, double> shareOf)
    {
        if (Lord is not { } lord)
            return WildMight;
        var rules = lord.Tables["field_battle"];
        var commonFactor = 1 + Buffs("10") + new WarFever(lord).Bonus;
        var frontType = rules.Int($"formations.{Math.Max(1, lord.Data.Int("soldier_formation"))}.front");
        return Army.Heroes.Sum(hero => lord.GetHero(hero).Power) + Army.Soldiers.Sum(kind =>
        {
            var row = lord.SoldierRow(kind.Id);
            var typeBonus = row["feature"].Members()
                .Sum(feature => (double)feature.Value! * shareOf(rules.Int("prey." + feature.Key)))
                * (row.Int("type") == frontType ? 2 : 1)
                + rules.Double("trap_edge") * shareOf(rules.Int("prey." + row.Text("restrain_arm")));
            return kind.Amount * UnitMight(row, rules["worth"]) * (commonFactor + Buffs(row.Text("type")) + typeBonus);
        });

        double Buffs(string target) => rules["buffs"]!.AsArray().Sum(buff => Army.Buff(lord, $"{target}_{buff}"));
    }

    /// <summary>Calculates the might of one soldier or trap from the attributes that players see.</summary>
    private static double UnitMight(JsonNode row, JsonNode? rules)
    {
        var attributes = row["property"];
        var attack = (attributes.Double("atk_p") + attributes.Double("atk_m")) * attributes.Double("spd_a")
            * (1 + rules.Double("reach") * (attributes.Double("ran_h") - 1));
        var might = attack * rules.Double("attack")
            + (attributes.Double("def_p") + attributes.Double("def_m")) * rules.Double("defence")
            + (attributes.Double("hp_max") + attributes.Double("hp")) * rules.Double("life");
        return row.Int("type") == 0 ? might * rules.Double("trap") : might;
    }

    public void ApplyLosses(double share)
    {
        if (Lord is not { } lord)
            return;
        Raids.RecordFullStrength(lord);
        var losses = Army.Soldiers.Select(kind => (kind.Id, Amount: (long)Math.Floor(kind.Amount * share + 1e-9)))
            .Where(kind => kind.Amount > 0)
            .ToLookup(kind => lord.SoldierRow(kind.Id).Int("type") == 0);
        new Wall(lord).DamageTraps(losses[true]);
        Casualties.AddRange(
            [.. lord.LoseSoldiers(losses[false], areAway: March != null),
                .. losses[true].Select(traps => (traps.Id, traps.Amount, 0L))]);
        March?.Army = Army with
        {
            Soldiers = Army.Soldiers.ConvertAll(
                kind => (kind.Id, kind.Amount - losses[false].FirstOrDefault(lost => lost.Id == kind.Id).Amount)),
        };
    }

    /// <summary>Returns the force's entry in a battle or scout report.</summary>
    /// <param name="countFactor">Multiplies the numbers of soldiers shown, to deceive a scout.</param>
    public JsonObject GetReportEntry(int countFactor = 1) => new()
    {
        ["name"] = Name, ["uid"] = Lord?.Uidk, ["head"] = Lord?.Data.Text("lord.head"),
        ["p_head"] = Lord?.Data.Int("lord.p_head"), ["tag"] = Lord?.Alliance?.Tag,
        ["heroes"] = Army.Heroes.Select(hero => (hero, (long)Lord!.GetHero(hero).Level)).ToTree(),
        ["soldiers"] = Army.Soldiers.Select(kind => (kind.Id, countFactor * kind.Amount)).ToTree(),
        ["wounded"] = Casualties.Select(kind => (kind.Id, kind.Wounded)).ToTree(),
        ["dead"] = Casualties.Select(kind => (kind.Id, kind.Dead)).ToTree(),
    };
}
