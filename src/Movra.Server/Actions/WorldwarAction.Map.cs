using System.Text.Json.Nodes;

namespace Movra.Server;

// What the world map asks besides its cells.
internal sealed partial class WorldwarAction
{
    public void wonderListView()
    {
        var views = new CellViews(Turn);
        Reply["list"] = new JsonArray([.. new Claims(Turn).Wonders(Viewed).Select(wonder => new JsonObject
        {
            ["wonderId"] = CellViews.IdOf(wonder), ["gid"] = wonder.Alliance == 0 ? "" : wonder.Alliance.ToString(),
            ["status"] = views.WonderState(wonder),
        })]);
    }

    public void bookmarkView() => Reply["bookmark"] = Player.Alliance?.Data["bookmarks"]?.DeepClone() ?? new JsonArray();

    public void checkCityInUnionArea() =>
        Reply["inArea"] = Player.AllianceId != 0 && new Claims(Turn).AllianceAt(Player.Place) == Player.AllianceId ? 1 : 0;

    /// <summary>The nearest cell of a kind that nobody holds; a level or id of 0 takes any. Without one there is no "pos".</summary>
    public void findPos()
    {
        var (k, x, y) = (Form.Number("k"), Form.Number("x", 0, Terrain.Width), Form.Number("y", 0, Terrain.Height));
        var (kind, level, type) = ((CellKind)Form.Number("map_tp"), Form.Number("map_lv"), Form.Number("map_id"));
        if (kind is not (CellKind.Resource or CellKind.Monster or CellKind.Lair) || !Tables["kingdoms"].ContainsKey(k.ToString()))
            throw Refusal.Impossible();
        for (var reach = Area.Zone; reach < Terrain.Width; reach *= 2)
        {
            var found = Turn.Cells.In(new Area(k, x - reach, y - 2 * reach, x + reach, y + 2 * reach))
                .Where(cell => cell.Kind == kind && cell is { Owner: 0, Alliance: 0 })
                .Where(cell => !cell.Data.ContainsKey(Invasion.Mark) && !cell.Data.ContainsKey("rebels"))
                .Where(cell => level == 0 || cell.Data.Int("lv") == level)
                .Where(cell => type == 0 || cell.Data.Int("type") == type)
                .MinBy(cell => CellViews.Distance(cell.Place, new Place(k, x, y)));
            if (found == null)
                continue;
            Reply["pos"] = new JsonObject { ["x"] = found.Place.X, ["y"] = found.Place.Y };
            return;
        }
    }
}
