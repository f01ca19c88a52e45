namespace Movra.Game;

/// <summary>The game state in which the player fights the battles of the island conquest.</summary>
public class CTOState(string name, XSmartBehaviour owner) : GameState(name, owner)
{
    private SceneObject? curScene;

    private static CTOController ctoCtl => GlobalManager.main_actor!.GetCTOController();

    /// <summary>Leaves the battle without a result and goes back to the city.</summary>
    public static void Leave()
    {
        CityMapMgr.Instance?.State = CityMapMgr.STATE.End;
        UIMgr.instance.CloseUI(UICTO.Screen);
        GlobalManager.instance.GotoState("City");
    }

    public override void Start(JsonTree parameters)
    {
        base.Start(parameters);
        LoadingMgr.instance.LoadScene("CTO_1", null, OnSceneLoadOver, JsonTree.Create("no_cache", true));
    }

    /// <summary>
    /// Shows an error from the server. If it is about a battle's result, the player then leaves the conquest, because
    /// no result screen follows.
    /// </summary>
    public override void OnServerReturnError(string errorCode, JsonTree? resp)
    {
        if (CityMapMgr.Instance is { State: CityMapMgr.STATE.End } && !UIMgr.instance.IsUIActive("CtoResultUI"))
            UIMgr.instance.ShowOKMessageBox(errorCode, Leave);
        else
            base.OnServerReturnError(errorCode, resp);
    }

    /// <summary>Rebuilds the current level while clouds cover the screen.</summary>
    public void OpenLevel(CTOController.InitBuff buff)
    {
        (ctoCtl.initBuff, ctoCtl.buffNum) = (buff, 0);
        UIMgr.instance.CloseUI(UICTO.Screen);
        UICloudLoading.Show(true, _ => InitScene());
    }

    public void InitScene()
    {
        EngineObject.Destroy(curScene);
        var map = CityMapMgr.Instance!;
        curScene = ResourceManager.Load<Template>($"CityTakeOver/Scene/ctoLevel_{ctoCtl.CurLevel}")!.Instantiate(
            map.Object.Find("Level"));
        map.InitBuild(curScene);
        GlobalManager.instance.PlayCustomOrDefaultMusic(GlobalManager.OCCUPATION_BGM_URL,
            $"sound/cto/bg{GlobalManager.random.Next(1, 3)}");
    }

    private IEnumerator OnSceneLoadOver(string name, JsonTree parameters)
    {
        // Opening and closing the empty screen closes the city's screens.
        UIEmpty.Show();
        UIEmpty.Close();
        UIMgr.instance.CloseUI("UIMainUI");
        (ctoCtl.initBuff, ctoCtl.buffNum) = (CTOController.InitBuff.normal, 0);
        InitScene();
        yield break;
    }
}
