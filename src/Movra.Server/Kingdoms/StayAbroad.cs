using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// Moves a castle to the ancient realm or, during the war between kingdoms, to another kingdom. The castle returns by
/// itself when the event ends.
/// </summary>
internal sealed class StayAbroad(Player player)
{
    private Transaction Tx => player.Tx;

    public void Begin(Place place, long until)
    {
        player.ServerData["home"] = player.Home.ToString();
        Tx.Scheduler.Schedule(nameof(EndStay), player.Id, until);
        MoveCastle(place);
    }

    /// <summary>
    /// Moves the castle back to its home position or, if this is occupied, to another free position in its home
    /// kingdom.
    /// </summary>
    public void End()
    {
        var home = player.Home;
        player.ServerData.Remove("home");
        Tx.Scheduler.Cancel(nameof(EndStay), player.Id);
        MoveCastle(Tx.Cells.IsFree(home)
            ? home
            : Tx.Cells.NearestFreePlace(home) ?? Tx.Cells.RandomFreePlace(home.Kingdom, Tx.Random));
    }

    public void CheckArmiesHome()
    {
        if (Tx.Marches.Of(player.Id).Count > 0)
            throw new RefusalException("holycity_49");
    }

    /// <summary>
    /// Moves the castle away and brings all its armies home at once. A castle abroad returns home; any other moves to a
    /// random position in its kingdom.
    /// </summary>
    public void ForceToMove()
    {
        // First calls SendHome for armies that stay on a cell, because Disband alone wouldn't free the cell.
        Tx.Marches.Of(player.Id).FindAll(static march => march.Phase == MarchPhase.Staying)
            .ForEach(Tx.Marches.SendHome);
        Tx.Marches.Of(player.Id).ForEach(Tx.Marches.Disband);
        if (player.IsAbroad)
            End();
        else
            MoveCastle(Tx.Cells.RandomFreePlace(player.Place.Kingdom, Tx.Random));
    }

    [Scheduled]
    private static void EndStay(Transaction tx, string id)
    {
        if (tx.FindPlayer(Player.IdOf(id)) is { IsAbroad: true } lord)
            new StayAbroad(lord).ForceToMove();
    }

    private void MoveCastle(Place place)
    {
        var wasInRealm = player.Place.Kingdom == AncientRealm.GetKingdom(player.Tables);
        player.MoveTo(place);
        player.Recalculate();
        if (wasInRealm || AncientRealm.Contains(player))
            AncientRealm.PushPlaces(player);
        var cell = new CellViews(Tx).GetRecord(Tx.Cells.At(place));
        Tx.Pushes.ToPlayer(player.Id, AckMoveCityPos, new JsonObject { ["mapCellData"] = cell });
    }
}
