using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>Moves of the city.</summary>
internal sealed class MoveMessages : SocketAction
{
    private const int RandomMoveItem = 103;

    /// <summary>Moves the city to any free place, for an item or its price.</summary>
    public async Task REQ_MOVE_CITY_RAND_POS()
    {
        try
        {
            var (changes, cell) = await Connection.Hub.Database.InTransaction(Move);
            Send(AckItemDataSync, changes);
            Send(AckMoveCityPos, new JsonObject { ["mapCellData"] = cell });
        }
        catch (Refusal refusal)
        {
            Send(AckErr, new JsonObject { ["code"] = refusal.Code });
        }
    }

    /// <summary>The places between those on which new cities are founded.</summary>
    private static (int X, int Y) FreePlace(Rows rows)
    {
        const int first = 102, step = 4, places = 200;
        while (true)
        {
            var (x, y) = (first + step * Random.Shared.Next(places), first + step * Random.Shared.Next(places));
            if (rows.First("SELECT id FROM players WHERE data ->> '$.x' = @0 AND data ->> '$.y' = @1", x, y) is null)
                return (x, y);
        }
    }

    private (JsonObject Changes, JsonObject Cell) Move(Rows rows)
    {
        var (hub, item) = (Connection.Hub, Body.Text("itemId"));
        if (hub.Tables["item"].Int(item + ".type") != RandomMoveItem)
            throw new Refusal("msg_use_failed");
        var player = Player.Load(rows, Connection.Player, hub.Tables, hub.Clock.GetUtcNow().ToUnixTimeSeconds())!;
        player.UseOrBuy(item, 1);
        var (x, y) = FreePlace(rows);
        foreach (var holder in (JsonObject[])[player.Data, player.Data.Need("lord")])
            (holder["x"], holder["y"]) = (x, y);
        player.Save(rows);
        var changes = new JsonObject();
        player.Report(changes, currenciesAsItems: true);
        return (changes, new JsonObject { ["k"] = Player.Kingdom, ["x"] = x, ["y"] = y, ["uid"] = player.Uidk });
    }
}
