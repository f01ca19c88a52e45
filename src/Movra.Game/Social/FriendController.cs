namespace Movra.Game;

/// <summary>Friends and the blacklist.</summary>
public class FriendController : XActorBehaviour
{
    /// <summary>Takes a player off the list without asking the server.</summary>
    public void RemoveFriend(string uid) =>
        Object.GetPropController()!.UpdatePropertySet(new JsonTree { ["friendList.friendList." + uid] = null });
}
