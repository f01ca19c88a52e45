using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The goal of a task, an achievement or an event. Its row in the table "deeds" names either a "deed" to count or a
/// "measure" of the player's state, such as his level. The row can also have a fixed "target", and "points" for each
/// unit.
/// </summary>
internal readonly struct Goal(JsonNode? row, string target = "")
{
    private static readonly Dictionary<string, Func<Player, string, long>> s_measures =
        AttributedMethods.Find<MeasureAttribute, Func<Player, string, long>>();

    public string Target => row?["target"]?.ToString() ?? target;

    /// <summary>The deed that is counted; empty if the goal has a measure.</summary>
    public string Deed => row.Text("deed");

    public bool IsMeasured => row.Text("measure").Length > 0;

    public static Goal Of(GameTables tables, string category, object type, string target = "") =>
        new(tables["deeds"].At($"{category}.{type}"), target);

    public bool Matches(string deed, string deedTarget) => Deed == deed && (Target.Length == 0 || Target == deedTarget);

    /// <param name="scope">The scope of the tally, as in <see cref="Player.GetTally"/>.</param>
    public long Progress(Player player, string scope = Player.AllTime) =>
        row.Text("measure") is { Length: > 0 } measure ? s_measures[measure](player, Target)
        : Deed.Length > 0 ? player.GetTally(Deed, Target, scope)
        : 0;

    public long Points(Player player, string scope) => (long)(Progress(player, scope) * row.Double("points"));

    [Measure]
    private static long CastleLevel(Player player, string _) => player.FinishedLevel(Player.CastleSlot);

    [Measure]
    private static long BuildingLevel(Player player, string type) => player.HighestLevel(type);

    [Measure]
    private static long LordLevel(Player player, string _) => player.Data.Long("lord.lv");

    [Measure]
    private static long LordPower(Player player, string _) => player.Data.Long("lord.sword");
}
