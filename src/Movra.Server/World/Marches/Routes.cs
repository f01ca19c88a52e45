using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Finds the routes of marches: straight lines, which lead from one island to another through open checkpoints.
/// </summary>
internal static class Routes
{
    /// <summary>
    /// Returns the points of the shortest route: the start, the checkpoints on the way and the target. Returns a
    /// straight line if no checkpoints lead to the target.
    /// </summary>
    public static List<Place> Between(Transaction tx, Place from, Place to)
    {
        var terrain = tx.Cells.TerrainOf(to.Kingdom);
        var (startIsland, goalIsland) = (terrain.IslandAt(from.X, from.Y), terrain.IslandAt(to.X, to.Y));
        if (startIsland == goalIsland || from.Kingdom != to.Kingdom)
            return [from, to];
        var checkpoints = Checkpoints(tx, to);
        var candidates = new PriorityQueue<(List<Place> Points, int Island), int>([(([from], startIsland), 0)]);
        var visited = new HashSet<(Place, int)>();
        while (candidates.TryDequeue(out var route, out _))
        {
            if (route.Points[^1] == to)
                return route.Points;
            if (!visited.Add((route.Points[^1], route.Island)))
                continue;
            if (route.Island == goalIsland)
                Extend(to, goalIsland);
            foreach (var (place, islands) in checkpoints.Where(checkpoint => checkpoint.Islands.Contains(route.Island)))
                Extend(place, islands.Sum() - route.Island);

            void Extend(Place next, int island) => candidates.Enqueue(
                ([.. route.Points, next], island), Length([.. route.Points, next]));
        }
        return [from, to];
    }

    public static int Length(List<Place> route) => route.Zip(route.Skip(1), CellViews.Distance).Sum();

    public static int Distance(Transaction tx, Place from, Place to) => Length(Between(tx, from, to));

    /// <summary>Returns the zones that a route crosses.</summary>
    public static IEnumerable<(int X, int Y)> Zones(List<Place> route) => route.Zip(route.Skip(1)).SelectMany(segment =>
    {
        var (dx, dy) = (segment.Second.X - segment.First.X, segment.Second.Y - segment.First.Y);
        var steps = 1 + (Math.Abs(dx) + Math.Abs(dy)) / 4;
        return Enumerable.Range(0, steps + 1).Select(step =>
            ((segment.First.X + dx * step / steps) / Area.ZoneSize,
                (segment.First.Y + dy * step / steps) / Area.ZoneSize));
    }).Distinct();

    /// <summary>Returns the open checkpoints, and the goal if it is a closed one.</summary>
    private static List<(Place Place, int[] Islands)> Checkpoints(Transaction tx, Place goal)
    {
        var closed = tx.Cells.Where("kingdom = @0 AND kind = @1", goal.Kingdom, (int)CellKind.Wonder)
            .Where(checkpoint => new CellViews(tx).WonderState(checkpoint) == 0).Select(checkpoint => checkpoint.Place)
                .ToHashSet();
        return
        [
            .. from row in tx.Tables[tx.Tables["kingdoms"].Text($"{goal.Kingdom}.wonders")]
               let place = new Place(goal.Kingdom, row.Value.Int("pos.x"), row.Value.Int("pos.y"))
               where row.Value.At("belong") is JsonArray { Count: 2 } && (place == goal || !closed.Contains(place))
               select (place, row.Value.At("belong")!.AsArray().Select(island => (int)island!).ToArray()),
        ];
    }
}
