using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>Moves of the city.</summary>
internal sealed class MoveMessages : SocketAction
{
    private const int RandomMoveItem = 103;

    /// <summary>Moves the city to any free place, for an item or its price.</summary>
    public void REQ_MOVE_CITY_RAND_POS()
    {
        var item = Id("itemId");
        if (Tables["item"].Int(item + ".type") != RandomMoveItem)
            throw new Refusal("msg_use_failed");
        Player.UseOrBuy(item, 1);
        var place = Turn.Cells.FreePlace(Player.Place.Kingdom, Turn.Dice);
        Player.MoveTo(place);
        var cell = new JsonObject { ["k"] = place.Kingdom, ["x"] = place.X, ["y"] = place.Y, ["uid"] = Player.Uidk };
        Send(AckMoveCityPos, new JsonObject { ["mapCellData"] = cell });
    }
}
