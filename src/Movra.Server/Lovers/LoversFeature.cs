using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed class LoversFeature : Feature
{
    /// <summary>
    /// How many of the children's spouses can add to the same buff. Those with the highest values do; the others
    /// add only power.
    /// </summary>
    private const int SpousesPerBuff = 2;

    public override void InitializePlayer(Player player, JsonObject stage)
    {
        if (player.IsNpc)
            return;
        var family = new Family(player);
        family.EnsureDefaults();
        foreach (var (id, closeness) in stage["companions"].Amounts())
        {
            var companion = new Companion(player, id, family.Info.GetOrAdd("PYList." + id));
            companion.Join();
            (companion.Record["D2"], companion.Record["D4"]) = (closeness, closeness * 10);
        }
        foreach (var (_, childRow) in stage["children"].Members())
        {
            var child = family.AddChild(childRow.Text("MumId"), childRow.Int("Qual"));
            child.Record.Merge(childRow!.AsObject());
            child.Record["OffspringName"] = Child.PickName(player.Tx, child.Record);
        }
    }

    public override void CatchUp(Player player)
    {
        if (!player.IsNpc)
            new Family(player).EnsureDefaults();
    }

    public override void AddLoginData(Player player, JsonObject data) =>
        data["a_b_m"] = player.Tables["family"].Int("dances");

    public override IEnumerable<JsonObject?> Buffs(Player player) =>
        player.IsNpc ? [] : new Family(player).Companions
            .SelectMany(companion => companion.Buffs())
            .Concat(Skills(player).Select(skill => new JsonObject { [skill.Buff] = skill.Value }));

    public override long Power(Player player) => player.IsNpc ? 0 : Skills(player).Sum(skill => skill.Power);

    private static IEnumerable<(string Buff, double Value, long Power)> Skills(Player player)
    {
        var children = new Family(player).Children;
        var spouseSkills = children.Select(child => child.Spouse).OfType<JsonObject>()
            .Select(spouse => Child.SkillOf(player.Tables, spouse))
            .GroupBy(skill => skill.Buff)
            .SelectMany(skills => skills.OrderByDescending(skill => skill.Value)
                .Select((skill, index) => index < SpousesPerBuff ? skill : skill with { Value = 0 }));
        return children.Select(child => Child.SkillOf(player.Tables, child.Record)).Concat(spouseSkills);
    }
}
