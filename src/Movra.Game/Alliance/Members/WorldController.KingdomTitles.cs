/*
 * Sends a player's uid and a title's index to the server as one request.
 */
namespace Movra.Game;

public partial class WorldController
{
    public void GiveKingdomTitle(string uid, int titleIdx, UIEventCallback? cb) =>
        Request("WorldwarAction.kingdomTitle", JsonTree.Create("uid", uid, "id", titleIdx), cb);
}
