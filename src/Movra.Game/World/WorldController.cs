namespace Movra.Game;

/// <summary>The gateway of all requests of the world map.</summary>
public class WorldController : XActorBehaviour
{
    public List<JsonTree> WonderList { get; private set; } = [];

    public void SetWonderInfo(JsonTree data) => WonderList = data.GetSubJsonTreeList("list");

    /// <summary>Finds out whether the player stands in the ancient realm, and whether he belongs to it.</summary>
    public void UpdateAncientState()
    {
    }
}
