using System.Text.Json.Nodes;

namespace Movra.Server;

// What the world map asks besides its cells.
internal sealed partial class WorldwarAction
{
    /// <summary>How far the middle of the view may be from the cell that it shows.</summary>
    private const int SameView = 6;

    /// <summary>In seconds, between two searches of which the second goes on from the first.</summary>
    private const int MaxPause = 300;

    public void wonderListView()
    {
        var views = new CellViews(Tx);
        Reply["list"] = new JsonArray([.. new LandClaims(Tx).Wonders(Viewed).Select(wonder => new JsonObject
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
    /// The nearest cell of a kind that nobody holds, and the next nearest for who asks again; a level or id of 0 takes
    /// any. Without one there is no "pos".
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
        var offers = search["offers"].Members().Select(offer => Place.Parse(offer.Key)).ToList();
        var from = offers.Count == 0 ? asked : Place.Parse(search.Text("from"));
        // Who searches on still stands where he began, or before what he was shown.
        if (search.Text("for") != $"{kind} {level} {type}" || search.Long("time") + MaxPause < Now
            || asked != from && CellViews.Distance(asked, offers[^1]) > SameView)
        {
            offers.Clear();
            from = asked;
        }
        var found = Nearest(offers) ?? (offers.Count > 0 ? Nearest([]) : null);
        if (found == null)
            return;
        if (offers.Contains(found.Place))
            offers.Clear();
        (search["for"], search["from"], search["time"]) = ($"{kind} {level} {type}", $"{from}", Now);
        search["offers"] = new JsonObject(
            offers.Append(found.Place).Select(place => KeyValuePair.Create($"{place}", (JsonNode?)1)));
        Reply["pos"] = new JsonObject { ["x"] = found.Place.X, ["y"] = found.Place.Y };

        Cell? Nearest(List<Place> offered)
        {
            var passed = Tx.Marches.Of(Player.Id).Select(static march => march.Target).Concat(offered).ToHashSet();
            for (var reach = Area.Zone; reach < Terrain.Width; reach *= 2)
            {
                var found = Tx.Cells.In(
                    new Area(k, from.X - reach, from.Y - 2 * reach, from.X + reach, from.Y + 2 * reach))
                    .Where(cell =>
                        cell.Kind == kind && cell is { Owner: 0, Alliance: 0 } && !passed.Contains(cell.Place))
                    .Where(cell => !cell.Data.ContainsKey(Invasion.Mark) && !cell.Data.ContainsKey("rebels"))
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
