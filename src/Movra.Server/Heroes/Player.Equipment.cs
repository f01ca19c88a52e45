/*
 * Stores each gained piece of hero equipment under its own number and remembers it, so that
 * ReportPieces can add it to a list of changes.
 */
using System.Text.Json.Nodes;

namespace Movra.Server;

// Equipment of heroes. It isn't counted like other items: each piece has its own number and experience.
internal sealed partial class Player
{
    private readonly List<(string Id, string Unid)> _newPieces = [];

    private void AddPieces(string id, long count)
    {
        for (; count > 0; count--)
        {
            // The counter advances before it is used: with "last_piece" at 7, a count of 3 stores
            // pieces 8, 9 and 10.
            var number = ServerData.Long("last_piece") + 1;
            ServerData["last_piece"] = number;
            Data.Set($"bagView.hero_equip_new.{number}", new JsonObject { ["id"] = id, ["num"] = 1, ["exp"] = 0 });
            _newPieces.Add((id, $"{number}"));
        }
    }

    private void ReportPieces(JsonArray changes)
    {
        foreach (var (id, unid) in _newPieces)
        {
            var piece = new JsonObject { ["unid"] = unid, ["exp"] = 0 };
            changes.Add(new JsonObject { ["itemId"] = id, ["num"] = 1, ["diff"] = 1, ["heroEq"] = piece });
        }
    }
}
