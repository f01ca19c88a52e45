namespace Movra.Game;

/// <summary>The kingdoms and their servers.</summary>
public class ServerListController : XActorBehaviour
{
    /// <summary>The map of a kingdom; 1 for one that isn't listed.</summary>
    public int GetKingdomMapId(int k) => k <= 0
        ? 1
        : Object.GetPropController()!.GetSubJsonTreeList("serverInfo.server").Find(server => server.GetInt("kid") == k)?.GetInt("map_id", 1) ?? 1;
}
