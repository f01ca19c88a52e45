namespace Movra.Game;

/// <summary>Runs the steps of a battle over all that takes part in it.</summary>
public partial class BattleMgr : XSmartBehaviour
{
    public static BattleMgr instance { get; private set; } = null!;

    /// <summary>True while a battle is computed without being shown.</summary>
    public bool isNoGraphics { get; private set; }

    public void SetIsNoGraphics(bool flag) => isNoGraphics = flag;

    protected override void OnCreated() => instance = this;
}
