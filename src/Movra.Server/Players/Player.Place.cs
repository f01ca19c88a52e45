using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed partial class Player
{
    /// <summary>The current position of the player's castle.</summary>
    public Place Place => new(Data.Int("k"), Data.Int("x"), Data.Int("y"));

    public bool IsAbroad => ServerData.ContainsKey("home");

    /// <summary>The castle's position in its home kingdom, even while the castle is abroad.</summary>
    public Place Home => IsAbroad ? Place.Parse(ServerData.Text("home")) : Place;

    /// <summary>
    /// Moves the castle, and sends home the allies' armies that are there or on their way. The caller must have checked
    /// that the new position is free.
    /// </summary>
    public void MoveTo(Place newPosition)
    {
        foreach (var march in Tx.Marches.StayingAt(Place).Concat(Tx.Marches.HeadingFor(Place))
            .Where(march => march.TargetLordId == Id && march.Lord.IsAllyOf(Id)))
        {
            Reports.Notify(march, "report_moved");
            Tx.Marches.SendHome(march);
        }
        Rebellion.CancelWarning(this);
        Tx.Cells.MarkChanged(Place);
        foreach (var tree in (JsonObject[])[Data, Data.GetOrAdd("lord")])
            (tree["k"], tree["x"], tree["y"]) = (newPosition.Kingdom, newPosition.X, newPosition.Y);
        Tx.Lords.Write(LordSummary.Of(this));
        Tx.Cells.MarkChanged(newPosition);
        new Prison(this).UpdatePlace(newPosition);
    }
}
