namespace Movra.Game;

/// <summary>
/// The game state after the player has skipped the opening story. It shows the city's scene while the player's data is
/// loaded again.
/// </summary>
public class NewbieGuideState(string name, XSmartBehaviour owner) : GameState(name, owner)
{
    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        UIMgr.instance.CloseAllUI();
        EngineObject.Destroy(GlobalManager.main_actor);
        LoadingMgr.instance.LoadScene("zhucheng", null, OnSceneReady, JsonTree.Create("no_cache", true));
    }

    public override void ReturnToLastUI() => m_owner.StartRoutine(UserPlatformMgr.instance.StartExitGame());

    private IEnumerator OnSceneReady(string scene, JsonTree ps)
    {
        GlobalManager.instance.PlayBackGroundMusic(ConfigManager.misc.GetString("bgm_main"));
        GlobalManager.cameraController.GotoState("Newbie", new JsonTree());
        UIMgr.instance.ResetAllUI();
        m_owner.StartRoutine(LoadPlayer());
        yield break;
    }

    private IEnumerator LoadPlayer()
    {
        yield return Wait.Until(static () =>
            LoadingMgr.instance.GetLoadProgress() >= 1 && UIMgr.instance.openingUILoadingCount == 0);
        yield return CityMgr.instance.MainActorLogin("");
        // Returns to the title screen if the login has failed, so that the player can try again.
        if (GlobalManager.instance.currentState == this)
            GlobalManager.instance.GotoState("UserPlatformLogin", new JsonTree());
    }
}
