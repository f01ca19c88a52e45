using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed partial class Player
{
    /// <summary>The place where the player's castle stands now.</summary>
    public Place Place => new(Data.Int("k"), Data.Int("x"), Data.Int("y"));

    public bool IsAbroad => ServerData.ContainsKey("home");

    /// <summary>The place of the castle in its own kingdom, even while the castle is abroad.</summary>
    public Place Home => IsAbroad ? Place.Parse(ServerData.Text("home")) : Place;

    /// <summary>Moves the castle to a place that the caller has found to be free.</summary>
    public void MoveTo(Place place)
    {
        foreach (var march in Tx.Marches.StayingAt(Place).Concat(Tx.Marches.HeadingFor(Place))
            .Where(march => march.Victim == Id && march.Lord.IsAllyOf(Id)))
        {
            Reports.Notify(march, "report_moved");
            Tx.Marches.SendHome(march);
        }
        Tx.Cells.MarkChanged(Place);
        foreach (var holder in (JsonObject[])[Data, Data.GetOrAdd("lord")])
            (holder["k"], holder["x"], holder["y"]) = (place.Kingdom, place.X, place.Y);
        Tx.Lords.Write(LordSummary.Of(this));
        Tx.Cells.MarkChanged(place);
        new Prison(this).UpdatePlace(place);
    }
}
