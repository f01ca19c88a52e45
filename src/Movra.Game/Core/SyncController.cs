namespace Movra.Game;

/// <summary>
/// Accepts listeners for quick notifications from the server, but never calls them, because the server sends none.
/// </summary>
public sealed class SyncController : XActorBehaviour
{
    public void SetQuickSyncListener(Component owner, CsCallbackFunc callback)
    {
    }
}
