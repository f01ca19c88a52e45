using System.Text.Json.Nodes;

namespace Movra.Server;

// The rebels as clients read them. Their marches have no lord, so the table "marches" doesn't hold them.
internal sealed partial record Rebellion
{
    /// <summary>The waves that are on their way against an alliance.</summary>
    public static IEnumerable<JsonObject> Lines(Transaction tx, long alliance, int kingdom) =>
        Last(tx, alliance) is { } rebels
            ? rebels.Targets().Where(target => target.Place.Kingdom == kingdom)
                .Select(target => rebels.Line(target.Id, target.Place, MarchPhase.Out))
            : [];

    /// <summary>For a lord's watchtower.</summary>
    public static IEnumerable<JsonObject> Sightings(Player lord) => Last(lord.Tx, lord.AllianceId) is { } rebels
        ? rebels.Targets().Where(target => target.Id == lord.Id).Select(target => new JsonObject
        {
            ["marching_id"] = rebels.MarchId(lord.Id), ["type"] = (int)MarchAlert.Attack,
            ["time"] = rebels.State.Long("start"),
            ["offensive"] = new Watchtower(lord).Sighted(new JsonObject
            {
                ["end_time"] = rebels.Arrival, ["rebel"] = rebels.Wave, ["tp"] = (int)CellKind.Castle,
                ["c_k"] = target.Place.Kingdom, ["c_x"] = target.Place.X, ["c_y"] = target.Place.Y,
                ["k"] = rebels.Gate.Kingdom, ["x"] = rebels.Gate.X, ["y"] = rebels.Gate.Y,
            }),
        })
        : [];

    /// <summary>For the panel of a cell; null unless it is a portal.</summary>
    public static JsonObject? PortalDetail(Transaction tx, Cell cell) =>
        cell.Data.ContainsKey("rebels") && Last(tx, cell.Data.Long("rebels")) is { } rebels
            ? new JsonObject
            {
                ["lastTime"] = rebels.End - tx.Now, ["index"] = rebels.Wave,
                ["nextTime"] = rebels.NextWave - tx.Now ?? 0,
                ["gFName"] = Alliance.Find(tx, rebels.AllianceId)?.Name ?? "",
                ["gSName"] = Alliance.Find(tx, rebels.AllianceId)?.Tag ?? "",
            }
            : null;

    public JsonObject View() => new()
    {
        ["guild_last_time"] = End - Tx.Now,
        ["rebel"] = new JsonObject
        {
            ["index"] = $"{Wave}", ["k"] = Gate.Kingdom, ["x"] = $"{Gate.X}", ["y"] = $"{Gate.Y}",
            ["next_time"] = NextWave - Tx.Now ?? -1,
        },
    };

    private string MarchId(long lord) => $"rebel_{Wave}_{lord}";

    private JsonObject Line(long lord, Place to, MarchPhase phase) => new()
    {
        ["id"] = MarchId(lord), ["tp"] = (int)MarchType.Attack, ["to"] = (int)phase, ["rebelId"] = Portal,
        ["kid"] = to.Kingdom, ["dstUid"] = Player.UidkOf(lord), ["dstGid"] = $"{AllianceId}",
        ["startTime"] = State.Long("start"), ["endTime"] = Arrival, ["startPosX"] = Gate.X, ["startPosY"] = Gate.Y,
        ["endPosX"] = to.X, ["endPosY"] = to.Y, ["distance"] = CellViews.Distance(Gate, to),
        ["posPath"] = March.Points([(Gate.X, Gate.Y), (to.X, to.Y)]),
        ["posZList"] = March.Points(Routes.Zones([Gate, to])),
    };
}
