using System.Text.Json.Nodes;

namespace Movra.Server;

// Requests of the world map, except those for its cells.
internal sealed partial class WorldwarAction
{
    /// <summary>
    /// The maximum distance in cells between the screen's centre and the last search result at which a search still
    /// continues.
    /// </summary>
    private const int MaxViewOffset = 6;

    /// <summary>The number of seconds within which a repeated search continues the previous one.</summary>
    private const int MaxSearchPause = 300;

    public void wonderListView()
    {
        var views = new CellViews(Tx);
        Reply["list"] = new JsonArray([.. new LandClaims(Tx).Wonders(RequestedKingdom).Select(wonder => new JsonObject
        {
            ["wonderId"] = CellViews.IdOf(wonder), ["gid"] = wonder.AllianceId == 0 ? "" : wonder.AllianceId.ToString(),
            ["status"] = views.WonderState(wonder),
        })]);
    }

    public void bookmarkView() =>
        Reply["bookmark"] = Player.Alliance?.Data["bookmarks"]?.DeepClone() ?? new JsonArray();

    public void checkCityInUnionArea() =>
        Reply["inArea"] = Player.AllianceId != 0 && new LandClaims(Tx).AllianceAt(Player.Place) == Player.AllianceId
            ? 1
            : 0;

    /// <summary>
    /// Returns the nearest unoccupied cell of a kind or, if the client repeats the search, the next nearest. Level or
    /// id 0 matches any. Without a match, the reply has no "pos".
    /// </summary>
    public void findPos()
    {
        var (k, x, y) = (Form.Int("k"), Form.Int("x", 0, Terrain.Width), Form.Int("y", 0, Terrain.Height));
        var (kind, level, type) = ((CellKind)Form.Int("map_tp"), Form.Int("map_lv"), Form.Int("map_id"));
        if (kind is not (CellKind.Resource or CellKind.Monster or CellKind.Lair)
            || !Tables["kingdoms"].ContainsKey(k.ToString()))
            throw RefusalException.Impossible();
        var screenCentre = new Place(k, x, y);
        var search = Player.ServerData.GetOrAdd("search");
        var earlierResults = search["offers"].Members().Select(offer => Place.Parse(offer.Key)).ToList();
        var start = earlierResults.Count == 0 ? screenCentre : Place.Parse(search.Text("from"));
        // Starts a new search if the player looks for something else, the last search is too old, or he has moved away
        // from both its starting point and its last result.
        if (search.Text("for") != $"{kind} {level} {type}" || search.Long("time") + MaxSearchPause < Now
            || screenCentre != start && CellViews.Distance(screenCentre, earlierResults[^1]) > MaxViewOffset)
        {
            earlierResults.Clear();
            start = screenCentre;
        }
        var found = Nearest(earlierResults) ?? (earlierResults.Count > 0 ? Nearest([]) : null);
        if (found == null)
            return;
        if (earlierResults.Contains(found.Place))
            earlierResults.Clear();
        (search["for"], search["from"], search["time"]) = ($"{kind} {level} {type}", $"{start}", Now);
        search["offers"] = new JsonObject(
            earlierResults.Append(found.Place).Select(place => KeyValuePair.Create($"{place}", (JsonNode?)1)));
        Reply["pos"] = new JsonObject { ["x"] = found.Place.X, ["y"] = found.Place.Y };

        Cell? Nearest(List<Place> excludedResults)
        {
            var excluded =
                Tx.Marches.Of(Player.Id).Select(static march => march.Target).Concat(excludedResults).ToHashSet();
            for (var distance = Area.ZoneSize; distance < Terrain.Width; distance *= 2)
            {
                var found = Tx.Cells.In(
                    new Area(k, start.X - distance, start.Y - 2 * distance, start.X + distance, start.Y + 2 * distance))
                    .Where(cell =>
                        cell.Kind == kind && cell is { OwnerId: 0, AllianceId: 0 } && !excluded.Contains(cell.Place))
                    .Where(cell => !cell.Data.ContainsKey(Invasion.BossMark) && !cell.Data.ContainsKey("rebels"))
                    .Where(cell => level == 0 || cell.Data.Int("lv") == level)
                    .Where(cell => type == 0 || cell.Data.Int("type") == type)
                    .MinBy(cell => CellViews.Distance(cell.Place, start));
                if (found != null)
                    return found;
            }
            return null;
        }
    }
}
