namespace Movra.Game;

/// <summary>Stands where controllers ask for quick notices of the server; there are none.</summary>
public sealed class SyncController : XActorBehaviour
{
    public void SetQuickSyncListener(Component owner, CsCallbackFunc callback)
    {
    }
}
