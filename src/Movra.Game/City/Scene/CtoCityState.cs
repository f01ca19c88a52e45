namespace Movra.Game;

/// <summary>The live city.</summary>
public class CtoCityState(string name, XSmartBehaviour owner) : BattleState(name, owner)
{
    private const string Scene = "zhucheng_cto";

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        startOK = false;
        LoadingMgr.instance.LoadScene(Scene, null, OnSceneLoadOver, JsonTree.Create("no_cache", true));
    }

    private IEnumerator OnSceneLoadOver(string name, JsonTree ps)
    {
        // Opened and closed at once, it clears the screens that were left from before.
        UIEmpty.Show();
        UIEmpty.Close();
        UIZhuCheng.Show(true);
        UIMain.Show(false);
        startOK = true;
        yield break;
    }
}
