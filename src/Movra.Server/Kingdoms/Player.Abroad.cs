using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

// A castle may stand in the ancient realm or an enemy's kingdom for a time; then it returns by itself.
internal sealed partial class Player
{
    public bool IsAbroad => Own.ContainsKey("home");

    /// <summary>Where his castle stood before it went abroad, or stands.</summary>
    public Place Home => IsAbroad ? Place.Parse(Own.Text("home")) : Place;

    public void GoAbroad(Place place, long until)
    {
        Own["home"] = Home.ToString();
        Turn.Agenda.Set(nameof(EndStay), Id, until);
        Travel(place);
    }

    /// <summary>To its old place, or near it when that has been taken.</summary>
    public void ReturnHome()
    {
        var home = Home;
        Own.Remove("home");
        Turn.Agenda.Cancel(nameof(EndStay), Id);
        Travel(Turn.Cells.IsFree(home) ? home : Turn.Cells.FreeNear(home) ?? Turn.Cells.FreePlace(home.Kingdom, Turn.Dice));
    }

    public void NeedArmiesHome()
    {
        if (Turn.Marches.Of(Id).Count > 0)
            throw new Refusal("holycity_49");
    }

    [Due]
    private static void EndStay(Turn turn, string id)
    {
        if (turn.FindPlayer(IdOf(id)) is not { IsAbroad: true } lord)
            return;
        // Calling them back first frees the places that they hold.
        turn.Marches.Of(lord.Id).FindAll(static march => march.Leg == Leg.Staying).ForEach(turn.Marches.SendHome);
        turn.Marches.Of(lord.Id).ForEach(turn.Marches.Disband);
        lord.ReturnHome();
    }

    private void Travel(Place place)
    {
        var wasInRealm = Place.Kingdom == AncientRealm.KingdomOf(_tables);
        MoveTo(place);
        Recount();
        if (wasInRealm || AncientRealm.Holds(this))
            AncientRealm.TellPlaces(this);
        Turn.Pushes.ToPlayer(Id, AckMoveCityPos, new JsonObject { ["mapCellData"] = new CellViews(Turn).Record(Turn.Cells.At(place)) });
    }
}
