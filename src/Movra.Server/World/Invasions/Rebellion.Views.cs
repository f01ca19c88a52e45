using System.Text.Json.Nodes;

namespace Movra.Server;

// The rebels as clients read them. Their marches have no lord, and so are no rows of "marches".
internal sealed partial record Rebellion
{
    /// <summary>The waves that are on their way against an alliance.</summary>
    public static IEnumerable<JsonObject> Lines(Turn turn, long alliance, int kingdom) =>
        Last(turn, alliance) is { } rebels
            ? rebels.Targets().Where(target => target.Place.Kingdom == kingdom)
                .Select(target => rebels.Line(target.Id, target.Place, Leg.Out))
            : [];

    /// <summary>For a lord's watchtower.</summary>
    public static IEnumerable<JsonObject> Sightings(Player lord) => Last(lord.Turn, lord.AllianceId) is { } rebels
        ? rebels.Targets().Where(target => target.Id == lord.Id).Select(target => new JsonObject
        {
            ["marching_id"] = rebels.MarchId(lord.Id), ["type"] = (int)Warning.Attack,
            ["time"] = rebels.State.Number("start"),
            ["offensive"] = new Watchtower(lord).Sighted(new JsonObject
            {
                ["end_time"] = rebels.Arrival, ["rebel"] = rebels.Wave, ["tp"] = (int)CellKind.Castle,
                ["c_k"] = target.Place.Kingdom, ["c_x"] = target.Place.X, ["c_y"] = target.Place.Y,
                ["k"] = rebels.Gate.Kingdom, ["x"] = rebels.Gate.X, ["y"] = rebels.Gate.Y,
            }),
        })
        : [];

    /// <summary>For the panel of a cell; null unless it is a portal.</summary>
    public static JsonObject? PortalDetail(Turn turn, Cell cell) =>
        cell.Data.ContainsKey("rebels") && Last(turn, cell.Data.Number("rebels")) is { } rebels
            ? new JsonObject
            {
                ["lastTime"] = rebels.End - turn.Now, ["index"] = rebels.Wave,
                ["nextTime"] = rebels.NextWave - turn.Now ?? 0,
                ["gFName"] = Alliance.Find(turn, rebels.AllianceId)?.Name ?? "",
                ["gSName"] = Alliance.Find(turn, rebels.AllianceId)?.Tag ?? "",
            }
            : null;

    public JsonObject View() => new()
    {
        ["guild_last_time"] = End - Turn.Now,
        ["rebel"] = new JsonObject
        {
            ["index"] = $"{Wave}", ["k"] = Gate.Kingdom, ["x"] = $"{Gate.X}", ["y"] = $"{Gate.Y}",
            ["next_time"] = NextWave - Turn.Now ?? -1,
        },
    };

    private string MarchId(long lord) => $"rebel_{Wave}_{lord}";

    private JsonObject Line(long lord, Place to, Leg leg) => new()
    {
        ["id"] = MarchId(lord), ["tp"] = (int)MarchType.Attack, ["to"] = (int)leg, ["rebelId"] = Portal,
        ["kid"] = to.Kingdom, ["dstUid"] = Player.UidkOf(lord), ["dstGid"] = $"{AllianceId}",
        ["startTime"] = State.Number("start"), ["endTime"] = Arrival, ["startPosX"] = Gate.X, ["startPosY"] = Gate.Y,
        ["endPosX"] = to.X, ["endPosY"] = to.Y, ["distance"] = CellViews.Distance(Gate, to),
        ["posPath"] = March.Points([(Gate.X, Gate.Y), (to.X, to.Y)]),
        ["posZList"] = March.Points(Routes.Zones([Gate, to])),
    };
}
