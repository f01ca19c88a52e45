using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>The mines of a map yield to the warehouse of the alliance on whose land they lie.</summary>
internal static class Mines
{
    private const string RateSuffix = "_spd";

    public static List<Cell> Of(Alliance alliance) =>
        alliance.Turn.Cells.Where("alliance = @0 AND kind = @1", alliance.Id, (int)CellKind.Mine);

    public static void Found(Turn turn, int kingdom)
    {
        foreach (var (id, row) in Table(turn, kingdom))
            if (new Place(kingdom, row.Int("pos.x"), row.Int("pos.y")) is var place
                && turn.Cells.At(place) is { Owner: 0, Alliance: 0 })
                turn.Cells.Put(
                    new Cell(place, CellKind.Mine, new JsonObject { ["id"] = int.Parse(id), ["lv"] = row.Int("lv") }));
    }

    public static void Allot(Turn turn, int kingdom)
    {
        foreach (var mine in turn.Cells.Where("kingdom = @0 AND kind = @1", kingdom, (int)CellKind.Mine))
        {
            var holder = new Claims(turn).AllianceAt(mine.Place);
            if (holder == mine.Alliance)
                continue;
            turn.Cells.Put(mine with { Alliance = holder });
            foreach (var alliance in new[] { mine.Alliance, holder }.Select(id => Alliance.Find(turn, id))
                .OfType<Alliance>())
                Recount(alliance);
        }
    }

    private static JsonObject Table(Turn turn, int kingdom) =>
        turn.Tables[Territory.IsAncient(turn, kingdom) ? "ancient_map_coordinate" : "map_coordinate"];

    private static void Recount(Alliance alliance)
    {
        var mines = Of(alliance);
        alliance.Data.Set(Territory.MinesGoal, mines.Count);
        alliance.SetYield(resource => mines.Sum(mine => (long)Math.Round(
            Calendar.Hour
                * Table(alliance.Turn, mine.Place.Kingdom).Real(
                    $"{mine.Data.Int("id")}.produce_spd.{resource}{RateSuffix}"))));
    }
}
