using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// A castle may stand in the ancient realm or an enemy's kingdom for a time; then it returns by itself.
/// </summary>
internal sealed class StayAbroad(Player player)
{
    private Turn Turn => player.Turn;

    public void Begin(Place place, long until)
    {
        player.Own["home"] = player.Home.ToString();
        Turn.Agenda.Set(nameof(EndStay), player.Id, until);
        Travel(place);
    }

    /// <summary>Back to its old place, or near it when that has been taken.</summary>
    public void End()
    {
        var home = player.Home;
        player.Own.Remove("home");
        Turn.Agenda.Cancel(nameof(EndStay), player.Id);
        Travel(Turn.Cells.IsFree(home)
            ? home
            : Turn.Cells.FreeNear(home) ?? Turn.Cells.FreePlace(home.Kingdom, Turn.Dice));
    }

    public void NeedArmiesHome()
    {
        if (Turn.Marches.Of(player.Id).Count > 0)
            throw new Refusal("holycity_49");
    }

    /// <summary>
    /// The city has to leave its place with all its armies, wherever they are: for home, or somewhere in its kingdom.
    /// </summary>
    public void Leave()
    {
        // Calling them back first frees the places that they hold.
        Turn.Marches.Of(player.Id).FindAll(static march => march.Leg == Leg.Staying).ForEach(Turn.Marches.SendHome);
        Turn.Marches.Of(player.Id).ForEach(Turn.Marches.Disband);
        if (player.IsAbroad)
            End();
        else
            Travel(Turn.Cells.FreePlace(player.Place.Kingdom, Turn.Dice));
    }

    [Due]
    private static void EndStay(Turn turn, string id)
    {
        if (turn.FindPlayer(Player.IdOf(id)) is { IsAbroad: true } lord)
            new StayAbroad(lord).Leave();
    }

    private void Travel(Place place)
    {
        var wasInRealm = player.Place.Kingdom == AncientRealm.KingdomOf(player.Tables);
        player.MoveTo(place);
        player.Recount();
        if (wasInRealm || AncientRealm.Holds(player))
            AncientRealm.TellPlaces(player);
        var cell = new CellViews(Turn).Record(Turn.Cells.At(place));
        Turn.Pushes.ToPlayer(player.Id, AckMoveCityPos, new JsonObject { ["mapCellData"] = cell });
    }
}
