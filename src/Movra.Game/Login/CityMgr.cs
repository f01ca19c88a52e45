namespace Movra.Game;

/// <summary>Loads the player and enters the city.</summary>
public class CityMgr : XSmartBehaviour
{
    public static CityMgr instance { get; private set; } = null!;

    public void EnterCity() => GlobalManager.instance.GotoState("City", new JsonTree());

    protected override void OnCreated() => instance = this;
}
