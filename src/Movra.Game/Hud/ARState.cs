namespace Movra.Game;

/// <summary>The city over the picture of the camera.</summary>
public class ARState(string name, XSmartBehaviour owner) : GameState(name, owner)
{
    private const string Scene = "ARScene";

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        UIMgr.instance.CloseAllUI();
        LoadingMgr.instance.LoadScene(Scene, null, null, JsonTree.Create("no_cache", true));
    }
}
