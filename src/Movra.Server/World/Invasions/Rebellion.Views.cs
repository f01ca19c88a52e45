using System.Text.Json.Nodes;

namespace Movra.Server;

// JSON for clients: the rebels' marches and portal. Rebel marches have no lord, so they aren't in the table "marches".
internal sealed partial record Rebellion
{
    /// <summary>Returns the marches of the current wave against an alliance, as the map shows them.</summary>
    public static IEnumerable<JsonObject> MapViews(Transaction tx, long allianceId, int kingdom) =>
        FindLatest(tx, allianceId) is { } rebels
            ? rebels.Targets().Where(target => target.Place.Kingdom == kingdom)
                .Select(target => rebels.CreateMapMarch(target.Id, target.Place, MarchPhase.Out))
            : [];

    /// <summary>Returns the marches of the current wave against a lord, as his watchtower reports them.</summary>
    public static IEnumerable<JsonObject> Sightings(Player lord) => FindLatest(lord.Tx, lord.AllianceId) is { } rebels
        ? rebels.Targets().Where(target => target == (lord.Id, lord.Place)).Select(target => new JsonObject
        {
            ["marching_id"] = rebels.MarchId(lord.Id), ["type"] = (int)MarchAlert.Attack,
            ["time"] = rebels.State.Long("start"),
            ["offensive"] = new Watchtower(lord).GetVisibleFacts(new JsonObject
            {
                ["end_time"] = rebels.Arrival, ["rebel"] = rebels.Wave, ["tp"] = (int)CellKind.Castle,
                ["c_k"] = target.Place.Kingdom, ["c_x"] = target.Place.X, ["c_y"] = target.Place.Y,
                ["k"] = rebels.PortalPlace.Kingdom, ["x"] = rebels.PortalPlace.X, ["y"] = rebels.PortalPlace.Y,
            }),
        })
        : [];

    /// <summary>Returns the details of a rebel portal for the panel of its cell; null for any other cell.</summary>
    public static JsonObject? GetPortalDetails(Transaction tx, Cell cell) =>
        cell.Data.ContainsKey("rebels") && FindLatest(tx, cell.Data.Long("rebels")) is { } rebels
            ? new JsonObject
            {
                ["lastTime"] = rebels.End - tx.Now, ["index"] = rebels.Wave,
                ["nextTime"] = rebels.NextDeparture - tx.Now ?? 0,
                ["gFName"] = Alliance.Find(tx, rebels.AllianceId)?.Name ?? "",
                ["gSName"] = Alliance.Find(tx, rebels.AllianceId)?.Tag ?? "",
            }
            : null;

    public JsonObject View() => new()
    {
        ["guild_last_time"] = End - Tx.Now,
        ["rebel"] = new JsonObject
        {
            ["index"] = $"{Wave}", ["k"] = PortalPlace.Kingdom, ["x"] = $"{PortalPlace.X}", ["y"] = $"{PortalPlace.Y}",
            ["next_time"] = NextDeparture - Tx.Now ?? -1,
        },
    };

    private string MarchId(long lordId) => $"rebel_{Wave}_{lordId}";

    private JsonObject CreateMapMarch(long lordId, Place to, MarchPhase phase) => new()
    {
        ["id"] = MarchId(lordId), ["tp"] = (int)MarchType.Attack, ["to"] = (int)phase, ["rebelId"] = PortalId,
        ["kid"] = to.Kingdom, ["dstUid"] = Player.UidkOf(lordId), ["dstGid"] = $"{AllianceId}",
        ["startTime"] = State.Long("start"), ["endTime"] = Arrival, ["startPosX"] = PortalPlace.X, ["startPosY"] =
        PortalPlace.Y,
        ["endPosX"] = to.X, ["endPosY"] = to.Y, ["distance"] = CellViews.Distance(PortalPlace, to),
        ["posPath"] = March.ToPoints([(PortalPlace.X, PortalPlace.Y), (to.X, to.Y)]),
        ["posZList"] = March.ToPoints(Routes.Zones([PortalPlace, to])),
    };
}
