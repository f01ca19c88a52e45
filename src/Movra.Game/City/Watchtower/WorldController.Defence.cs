/*
 * Builds names for map types, checks whether a march leads a rally in massDic, and sends the
 * server a request to add HP to a group building.
 */
namespace Movra.Game;

// What the city's defence asks of the world.
public partial class WorldController
{
    public static string GetMapTypeName(int tp) => tp is >= 0 and <= 5 ? $"public_tile_name_{tp}" : "soldier_type_9";

    public bool MassDicContainsMarchId(string marchId) =>
        marchId != "" && massDic.Values.Any(rally => rally.GetString("publisher.marchId") == marchId);

    public void REQ_GROUP_BUILD_ADD_HP(int k, int x, int y, string itemId, int num, CsCallbackFunc? cb)
    {
        // Registered before the request goes out, so that a quick reply finds its handler.
        if (cb != null)
            Object.GetComponent<ZubMsgDispatch>()!.RegisterHandlerOnce(ZubMsgNo.ACK_GROUP_BUILD_STATUS_INFO, this, cb);
        Object.GetComponent<ZubSocketController>()!
            .SendMsg(ZubMsgNo.REQ_GROUP_BUILD_ADD_HP, JsonTree.Create("k", k, "x", x, "y", y, "itemId", itemId, "num", num));
    }
}
