namespace Movra.Game;

/// <summary>Loads levels and tells how far it is.</summary>
public class LoadingMgr : XSmartBehaviour
{
    public static LoadingMgr instance { get; private set; } = null!;

    /// <summary>From 0 to 1; 1 when nothing is being loaded.</summary>
    public float GetLoadProgress() => 1;

    protected override void OnCreated() => instance = this;
}
