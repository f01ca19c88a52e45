namespace Movra.Game;

/// <summary>
/// Accepts listeners for quick notifications, but never calls them, because the server doesn't send such notifications.
/// </summary>
public sealed class SyncController : XActorBehaviour
{
    public void SetQuickSyncListener(Component owner, CsCallbackFunc callback)
    {
    }
}
