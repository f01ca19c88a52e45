namespace Movra.Game;

/// <summary>A kingdom on a globe.</summary>
/// <param name="serverDara">Its row of the list of kingdoms.</param>
public sealed record KingdomData(JsonTree serverDara, int EarthIndex, SceneObject KingdomPoint)
{
    public int Kid { get; } = serverDara.GetInt("kid");

    /// <summary>Its card, while it faces the camera.</summary>
    public Widget? KingdomUI { get; set; }

    /// <summary>The card tells more than the kingdom's number.</summary>
    public bool IsOpen { get; set; }
}
