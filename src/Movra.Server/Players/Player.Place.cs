using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed partial class Player
{
    /// <summary>Where his castle stands.</summary>
    public Place Place => new(Data.Int("k"), Data.Int("x"), Data.Int("y"));

    public bool IsAbroad => ServerData.ContainsKey("home");

    /// <summary>Where his castle stood before it went abroad, or stands.</summary>
    public Place Home => IsAbroad ? Place.Parse(ServerData.Text("home")) : Place;

    /// <summary>Puts his castle on a place that the caller has found free.</summary>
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
        new Prison(this).MoveTo(place);
    }
}
