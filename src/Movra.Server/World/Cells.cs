using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Reads and changes the cells of the map. A lord's castle takes precedence over the cell's row in the table "cells",
/// and this row over a wonder or the natural resource, monster or lair.
/// </summary>
internal sealed class Cells(Transaction tx)
{
    private const int LastCoastalIsland = 6;
    private const string InAreaCondition = "kingdom = @0 AND x BETWEEN @1 AND @2 AND y BETWEEN @3 AND @4";

    /// <summary>The cells that this transaction has changed. Clients that are looking at them get an update.</summary>
    public HashSet<Place> Changed { get; } = [];

    /// <summary>The end of the day, when changed resources and monsters are restored.</summary>
    public long DayEnd => Calendar.DayStart(tx.Now) + Calendar.SecondsPerDay;

    public Terrain TerrainOf(int kingdom) => tx.Tables.ReadTerrain(tx.Tables["kingdoms"].Text($"{kingdom}.map"));

    public Cell At(Place place) =>
        In(new Area(place.Kingdom, place.X, place.Y, place.X, place.Y)).FirstOrDefault()
        ?? new Cell(place, CellKind.Empty, []);

    /// <summary>Returns all cells of an area that aren't empty.</summary>
    public List<Cell> In(Area area)
    {
        object[] bounds = [area.Kingdom, area.Left, area.Right, area.Bottom, area.Top];
        var found = new Dictionary<Place, Cell>();
        foreach (var cell in new Wilds(tx, area.Kingdom).In(area).Concat(Wonders(area))
            .Concat(Where(InAreaCondition, bounds)))
            found[cell.Place] = cell;
        foreach (var row in tx.Sql.All($"SELECT id, x, y FROM lords WHERE {InAreaCondition}", bounds))
        {
            var place = new Place(area.Kingdom, (int)(long)row[1]!, (int)(long)row[2]!);
            found[place] = new Cell(place, CellKind.Castle, [], (long)row[0]!);
        }
        return [.. found.Values.Where(cell => cell.Kind != CellKind.Empty)];
    }

    /// <summary>
    /// Returns the cells in the database that meet an SQL condition on the columns kingdom, x, y, kind, owner and
    /// alliance.
    /// </summary>
    public List<Cell> Where(string condition, params object?[] values) => tx.Sql
        .All($"SELECT kingdom, x, y, kind, data, owner, alliance FROM cells WHERE {condition}", values)
        .ConvertAll(row => new Cell(
            new Place((int)(long)row[0]!, (int)(long)row[1]!, (int)(long)row[2]!), (CellKind)(long)row[3]!,
            SqlSession.ParseJson(row[4]),
            (long)row[5]!, (long)row[6]!));

    public bool IsFree(Place place) =>
        TerrainOf(place.Kingdom).IsHabitable(place.X, place.Y) && At(place).Kind == CellKind.Empty;

    /// <summary>Returns a random free meadow on the islands where new lords start.</summary>
    public Place RandomFreePlace(int kingdom, Random random) => PickRandomMeadows(kingdom, random).First(IsFree);

    /// <summary>
    /// Returns the nearest free meadow that touches no castle. If all of them touch one, returns the nearest; null if
    /// no meadow within the given distance is free.
    /// </summary>
    public Place? NearestFreePlace(Place place, int maxDistance = 20)
    {
        var freePlaces = Terrain.Around(place.X, place.Y, maxDistance)
            .Where(at => TerrainOf(place.Kingdom).IsMeadow(at.X, at.Y))
            .Select(at => new Place(place.Kingdom, at.X, at.Y)).Where(IsFree);
        foreach (var at in freePlaces.Where(at => !TouchesCastle(at)).Concat(freePlaces))
            return at;
        return null;
    }

    /// <summary>
    /// Returns an endless sequence of random meadows on the islands where new lords start. They may be occupied.
    /// </summary>
    public IEnumerable<Place> PickRandomMeadows(int kingdom, Random random)
    {
        var terrain = TerrainOf(kingdom);
        while (true)
        {
            var (x, y) = (random.Next(Terrain.Width), random.Next(Terrain.Height));
            if (terrain.IslandAt(x, y) is >= 1 and <= LastCoastalIsland && terrain.IsMeadow(x, y))
                yield return new Place(kingdom, x, y);
        }
    }

    public void Put(Cell cell)
    {
        tx.Sql.Run(
            "INSERT OR REPLACE INTO cells VALUES (@0, @1, @2, @3, @4, @5, @6)",
            cell.Place.Kingdom, cell.Place.X, cell.Place.Y, (int)cell.Kind, cell.OwnerId, cell.AllianceId, cell.Data);
        tx.Scheduler.Cancel(nameof(Regrow), cell.Place);
        MarkChanged(cell.Place);
    }

    /// <summary>
    /// Saves a resource, monster or lair that has changed. The cell returns to its natural state when the day ends.
    /// </summary>
    public void PutForToday(Cell cell)
    {
        Put(cell);
        tx.Scheduler.Schedule(nameof(Regrow), cell.Place, DayEnd);
    }

    /// <summary>Restores a cell to its natural state.</summary>
    public void Restore(Place place)
    {
        tx.Sql.Run("DELETE FROM cells WHERE kingdom = @0 AND x = @1 AND y = @2", place.Kingdom, place.X, place.Y);
        MarkChanged(place);
    }

    /// <summary>Empties a cell for an hour. Then its natural resource, monster or lair returns.</summary>
    public void ClearForAnHour(Place place)
    {
        Put(new Cell(place, CellKind.Empty, []));
        tx.Scheduler.Schedule(nameof(Regrow), place, tx.Now + Calendar.SecondsPerHour);
    }

    public void MarkChanged(Place place) => Changed.Add(place);

    [Scheduled]
    private static void Regrow(Transaction tx, string place) => tx.Cells.Restore(Place.Parse(place));

    private bool TouchesCastle(Place place) => tx.Sql.First(
        $"SELECT 1 FROM lords WHERE {InAreaCondition}", place.Kingdom, place.X - 2, place.X + 2, place.Y - 2,
        place.Y + 2) != null;

    private IEnumerable<Cell> Wonders(Area area) =>
        from wonder in tx.Tables[tx.Tables["kingdoms"].Text($"{area.Kingdom}.wonders")]
        let place = new Place(area.Kingdom, wonder.Value.Int("pos.x"), wonder.Value.Int("pos.y"))
        where area.Contains(place.Kingdom, place.X, place.Y)
        select new Cell(place, CellKind.Wonder, new JsonObject { ["id"] = wonder.Key });
}
