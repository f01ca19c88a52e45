/*
 * Moves a player's city to a random place, to a chosen place in its kingdom, or to another
 * kingdom. Each request works out the target and whether the item named in the request allows it,
 * and then calls Move, which makes the remaining checks, uses the item and moves the city. Steps
 * that depend on a completed move, such as ending the shield or removing titles, follow that call.
 */
using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>Requests to move the player's city. Each move costs an item; if he has none, he pays its price.</summary>
internal sealed class MoveMessages : SocketAction
{
    private const string NoviceItem = "TRANSFER_NOVICE";

    public void REQ_MOVE_CITY_RAND_POS() =>
        Move(Tx.Cells.RandomFreePlace(Player.Place.Kingdom, Tx.Random), GetId("itemId") == "TRANSFER_RANDOM");

    public void REQ_MOVE_CITY_FIXED_POS()
    {
        var place = GetRequestedPlace(Player.Place.Kingdom);
        // The item must suit the target: a temple item needs a temple, a territory item needs land
        // of the player's own alliance, and the novice item works anywhere except at a temple.
        // Unknown items give false, which Move refuses.
        Move(place, GetId("itemId") switch
        {
            "TRANSFER_DESIGNATED" => true,
            "TRANSFER_TEMPLE" => IsTemple(place),
            "TRANSFER_TERRITORY" => Player.AllianceId != 0 && new LandClaims(Tx).AllianceAt(place) == Player.AllianceId,
            var item => item == NoviceItem && !IsTemple(place),
        });
        if (IsProvince(place))
            new Protection(Player).EndShield();
    }

    public void REQ_MOVE_CITY_FIXED_POS_K()
    {
        // Read before the move, because Player.Place names the new kingdom afterwards, while the
        // titles to remove belong to the old one.
        var fromKingdom = Player.Place.Kingdom;
        var toKingdom = Body.Int("k");
        // The target must be a different, known kingdom that isn't ancient, and the player must
        // not be abroad.
        if (toKingdom == fromKingdom || Player.IsAbroad || !IsKingdom(toKingdom))
            throw RefusalException.Impossible();
        if (Tx.Calendar.Running(CrossWar.Event) is not null)
            throw new RefusalException("crossbattle_tips3");
        if (Player.AllianceId != 0)
            throw new RefusalException("msg_leave_alliance_first");
        new WarFever(Player).RefuseIfOn();
        Move(GetRequestedPlace(toKingdom), GetId("itemId") is NoviceItem or "TRANSFER_IMMIGRANT");
        Throne.RemoveTitles(Player, fromKingdom);
        Alliance.RemoveApplications(Player);

        bool IsKingdom(int kingdom) => Tables["kingdoms"][kingdom.ToString()] is { } row && row.Int("ancient") == 0;
    }

    private bool IsTemple(Place place) =>
        Terrain.IsTemple(Tx.Cells.TerrainOf(place.Kingdom).IslandAt(place.X, place.Y));

    private bool IsProvince(Place place) =>
        Tx.Cells.TerrainOf(place.Kingdom).GroundAt(place.X, place.Y) == Ground.Province;

    /// <summary>
    /// Returns the requested position in the given kingdom, or refuses it if it is taken, lies
    /// behind a closed checkpoint, or is province ground while the player is at peace.
    /// </summary>
    private Place GetRequestedPlace(int kingdom)
    {
        var place = new Place(kingdom, Body.Int("x"), Body.Int("y"));
        if (!Tx.Cells.IsFree(place))
            throw new RefusalException("msg_place_taken");
        if (new LandClaims(Tx).IsBehindClosedCheckpoint(place))
            throw new RefusalException("msg_reach_failed");
        if (IsProvince(place) && new Protection(Player).IsAtPeace)
            throw new RefusalException("msg_peace_forest");
        return place;
    }

    /// <summary>
    /// Expects a place that the caller has already checked. A single march of the player is enough
    /// to refuse the move, whatever its phase. The record is read after MoveTo, so the client gets
    /// the cell with the city on it.
    /// </summary>
    private void Move(Place place, bool isItemValid)
    {
        if (!isItemValid)
            throw new RefusalException("msg_use_failed");
        if (Tx.Marches.Of(Player.Id).Count > 0)
            throw new RefusalException("Maincity_320");
        Hallows.UseItems(Player, Body.Text("hallowId"), GetId("itemId"), 1);
        Player.MoveTo(place);
        Send(AckMoveCityPos, new JsonObject { ["mapCellData"] = new CellViews(Tx).GetRecord(Tx.Cells.At(place)) });
    }
}
