using System.Text.Json.Nodes;

namespace Movra.Server;

// Requests of the world map other than for its cells.
internal sealed partial class WorldwarAction
{
    /// <summary>The number of tiles by which the middle of the screen may miss the cell that it shows.</summary>
    private const int MaxViewOffset = 6;

    /// <summary>The number of seconds within which a repeated search continues the last one.</summary>
    private const int MaxSearchPause = 300;

    public void wonderListView()
    {
        var views = new CellViews(Tx);
        Reply["list"] = new JsonArray([.. new LandClaims(Tx).Wonders(RequestedKingdom).Select(wonder => new JsonObject
        {
            ["wonderId"] = CellViews.IdOf(wonder), ["gid"] = wonder.Alliance == 0 ? "" : wonder.Alliance.ToString(),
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
    /// Returns the nearest free cell of a kind or, if the client searches again, the next nearest. Level or id 0
    /// matches any. The reply has no "pos" if there is no such cell.
    /// </summary>
    public void findPos()
    {
        var (k, x, y) = (Form.Int("k"), Form.Int("x", 0, Terrain.Width), Form.Int("y", 0, Terrain.Height));
        var (kind, level, type) = ((CellKind)Form.Int("map_tp"), Form.Int("map_lv"), Form.Int("map_id"));
        if (kind is not (CellKind.Resource or CellKind.Monster or CellKind.Lair)
            || !Tables["kingdoms"].ContainsKey(k.ToString()))
            throw RefusalException.Impossible();
        var asked = new Place(k, x, y);
        var search = Player.ServerData.GetOrAdd("search");
        var shown = search["offers"].Members().Select(offer => Place.Parse(offer.Key)).ToList();
        var from = shown.Count == 0 ? asked : Place.Parse(search.Text("from"));
        // Continues the last search only if the player still looks at its starting point or at its last result.
        if (search.Text("for") != $"{kind} {level} {type}" || search.Long("time") + MaxSearchPause < Now
            || asked != from && CellViews.Distance(asked, shown[^1]) > MaxViewOffset)
        {
            shown.Clear();
            from = asked;
        }
        var found = Nearest(shown) ?? (shown.Count > 0 ? Nearest([]) : null);
        if (found == null)
            return;
        if (shown.Contains(found.Place))
            shown.Clear();
        (search["for"], search["from"], search["time"]) = ($"{kind} {level} {type}", $"{from}", Now);
        search["offers"] = new JsonObject(
            shown.Append(found.Place).Select(place => KeyValuePair.Create($"{place}", (JsonNode?)1)));
        Reply["pos"] = new JsonObject { ["x"] = found.Place.X, ["y"] = found.Place.Y };

        Cell? Nearest(List<Place> excludedResults)
        {
            var excluded =
                Tx.Marches.Of(Player.Id).Select(static march => march.Target).Concat(excludedResults).ToHashSet();
            for (var reach = Area.Zone; reach < Terrain.Width; reach *= 2)
            {
                var found = Tx.Cells.In(
                    new Area(k, from.X - reach, from.Y - 2 * reach, from.X + reach, from.Y + 2 * reach))
                    .Where(cell =>
                        cell.Kind == kind && cell is { Owner: 0, Alliance: 0 } && !excluded.Contains(cell.Place))
                    .Where(cell => !cell.Data.ContainsKey(Invasion.BossMark) && !cell.Data.ContainsKey("rebels"))
                    .Where(cell => level == 0 || cell.Data.Int("lv") == level)
                    .Where(cell => type == 0 || cell.Data.Int("type") == type)
                    .MinBy(cell => CellViews.Distance(cell.Place, from));
                if (found != null)
                    return found;
            }
            return null;
        }
    }
}
