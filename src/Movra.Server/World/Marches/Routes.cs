using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Finds the routes of marches: straight lines, which lead from one island to another through open checkpoints.
/// </summary>
internal static class Routes
{
    /// <summary>
    /// Returns the corners of the shortest route; a straight line if no checkpoints lead to the target.
    /// </summary>
    public static List<Place> Between(Transaction tx, Place from, Place to)
    {
        var terrain = tx.Cells.TerrainOf(to.Kingdom);
        var (home, goal) = (terrain.IslandAt(from.X, from.Y), terrain.IslandAt(to.X, to.Y));
        if (home == goal || from.Kingdom != to.Kingdom)
            return [from, to];
        var gates = Checkpoints(tx, to);
        var candidates = new PriorityQueue<(List<Place> Corners, int Island), int>([(([from], home), 0)]);
        var visited = new HashSet<(Place, int)>();
        while (candidates.TryDequeue(out var route, out _))
        {
            if (route.Corners[^1] == to)
                return route.Corners;
            if (!visited.Add((route.Corners[^1], route.Island)))
                continue;
            if (route.Island == goal)
                Extend(to, goal);
            foreach (var (place, islands) in gates.Where(gate => gate.Islands.Contains(route.Island)))
                Extend(place, islands.Sum() - route.Island);

            void Extend(Place next, int island) => candidates.Enqueue(
                ([.. route.Corners, next], island), Length([.. route.Corners, next]));
        }
        return [from, to];
    }

    public static int Length(List<Place> route) => route.Zip(route.Skip(1), CellViews.Distance).Sum();

    public static int Distance(Transaction tx, Place from, Place to) => Length(Between(tx, from, to));

    /// <summary>Returns the zones that a route crosses.</summary>
    public static IEnumerable<(int X, int Y)> Zones(List<Place> route) => route.Zip(route.Skip(1)).SelectMany(piece =>
    {
        var (across, down) = (piece.Second.X - piece.First.X, piece.Second.Y - piece.First.Y);
        var steps = 1 + (Math.Abs(across) + Math.Abs(down)) / 4;
        return Enumerable.Range(0, steps + 1).Select(step =>
            ((piece.First.X + across * step / steps) / Area.Zone, (piece.First.Y + down * step / steps) / Area.Zone));
    }).Distinct();

    /// <summary>Returns the open checkpoints, and the goal if it is a checkpoint itself.</summary>
    private static List<(Place Place, int[] Islands)> Checkpoints(Transaction tx, Place goal)
    {
        var closed = tx.Cells.Where("kingdom = @0 AND kind = @1", goal.Kingdom, (int)CellKind.Wonder)
            .Where(gate => new CellViews(tx).WonderState(gate) == 0).Select(gate => gate.Place).ToHashSet();
        return
        [
            .. from row in tx.Tables[tx.Tables["kingdoms"].Text($"{goal.Kingdom}.wonders")]
               let place = new Place(goal.Kingdom, row.Value.Int("pos.x"), row.Value.Int("pos.y"))
               where row.Value.At("belong") is JsonArray { Count: 2 } && (place == goal || !closed.Contains(place))
               select (place, row.Value.At("belong")!.AsArray().Select(island => (int)island!).ToArray()),
        ];
    }
}
