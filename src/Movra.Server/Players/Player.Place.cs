using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed partial class Player
{
    /// <summary>Where his castle stands.</summary>
    public Place Place => new(Data.Int("k"), Data.Int("x"), Data.Int("y"));

    public bool IsAbroad => Own.ContainsKey("home");

    /// <summary>Where his castle stood before it went abroad, or stands.</summary>
    public Place Home => IsAbroad ? Place.Parse(Own.Text("home")) : Place;

    /// <summary>Puts his castle on a place that the caller has found free.</summary>
    public void MoveTo(Place place)
    {
        foreach (var march in Turn.Marches.StayingAt(Place).Concat(Turn.Marches.HeadingFor(Place))
            .Where(march => march.Victim == Id && march.Lord.IsFriendOf(Id)))
        {
            Reports.Tell(march, "report_moved");
            Turn.Marches.SendHome(march);
        }
        Turn.Cells.Touch(Place);
        foreach (var holder in (JsonObject[])[Data, Data.Need("lord")])
            (holder["k"], holder["x"], holder["y"]) = (place.Kingdom, place.X, place.Y);
        Turn.Lords.Write(LordSummary.Of(this));
        Turn.Cells.Touch(place);
        new Prison(this).MoveTo(place);
    }
}
