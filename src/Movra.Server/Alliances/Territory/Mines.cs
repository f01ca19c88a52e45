using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>The mines of a map. They supply the warehouse of the alliance on whose land they lie.</summary>
internal static class Mines
{
    private const string RateSuffix = "_spd";

    public static List<Cell> Of(Alliance alliance) =>
        alliance.Tx.Cells.Where("alliance = @0 AND kind = @1", alliance.Id, (int)CellKind.Mine);

    public static void Create(Transaction tx, int kingdom)
    {
        foreach (var (id, row) in Table(tx, kingdom))
            if (new Place(kingdom, row.Int("pos.x"), row.Int("pos.y")) is var place
                && tx.Cells.At(place) is { OwnerId: 0, AllianceId: 0 })
                tx.Cells.Put(
                    new Cell(place, CellKind.Mine, new JsonObject { ["id"] = int.Parse(id), ["lv"] = row.Int("lv") }));
    }

    public static void AssignOwners(Transaction tx, int kingdom)
    {
        foreach (var mine in tx.Cells.Where("kingdom = @0 AND kind = @1", kingdom, (int)CellKind.Mine))
        {
            var holder = new LandClaims(tx).AllianceAt(mine.Place);
            if (holder == mine.AllianceId)
                continue;
            tx.Cells.Put(mine with { AllianceId = holder });
            foreach (var alliance in new[] { mine.AllianceId, holder }.Select(id => Alliance.Find(tx, id))
                .OfType<Alliance>())
                Recalculate(alliance);
        }
    }

    private static JsonObject Table(Transaction tx, int kingdom) =>
        tx.Tables[Territory.IsAncientRealm(tx, kingdom) ? "ancient_map_coordinate" : "map_coordinate"];

    private static void Recalculate(Alliance alliance)
    {
        var mines = Of(alliance);
        alliance.Data.Set(Territory.MinesGoal, mines.Count);
        alliance.SetYield(resource => mines.Sum(mine => (long)Math.Round(
            Calendar.SecondsPerHour
                * Table(alliance.Tx, mine.Place.Kingdom).Double(
                    $"{mine.Data.Int("id")}.produce_spd.{resource}{RateSuffix}"))));
    }
}
