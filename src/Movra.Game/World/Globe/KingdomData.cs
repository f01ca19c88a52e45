namespace Movra.Game;

/// <summary>A kingdom on a globe.</summary>
/// <param name="serverDara">The kingdom's row in the server's list of kingdoms.</param>
public sealed record KingdomData(JsonTree serverDara, int EarthIndex, SceneObject KingdomPoint)
{
    public int Kid { get; } = serverDara.GetInt("kid");

    /// <summary>The kingdom's card; null while the kingdom faces away from the camera.</summary>
    public Widget? KingdomUI { get; set; }

    /// <summary>Whether the card shows all details and not just the kingdom's number.</summary>
    public bool IsExpanded { get; set; }
}
