using Movra.Engine.Navigation;

namespace Movra.Game;

/// <summary>Shows the islands around the city as their states have them, and starts their merging and rising.</summary>
public sealed partial class CTOMapController : XSmartBehaviour
{
    private const float MergeDelay = 1;
    private const float ThrowDistance = 6;

    /// <summary>So soon popups that have waited for an island come.</summary>
    private const float PopupDelay = 0.2f;

    /// <summary>
    /// Should a flight of the camera have been broken off, its island won't keep anybody waiting for ever.
    /// </summary>
    private const float MaxShowSeconds = 20;

    /// <summary>The island whose merge or rise has begun; nothing else may place it.</summary>
    private XMapIdu? m_onStage;
    private double m_showEnd;
    private RoutineHandle? m_afterShow;

    /// <summary>That of the city's scene, while it is loaded.</summary>
    public static CTOMapController? Current =>
        GlobalManager.main_actor?.FindZubCityController()?.cityRoot?.GetComponent<CTOMapController>();

    /// <summary>An island merges with the city or rises, and the player is to see it.</summary>
    public bool isShowOn => Time.Now < m_showEnd && (m_onStage != null || Data.nextSeparateIslandIdu > 0);

    public SceneObject map => Object.Need("map");

    public SceneObject SeparatePos => Object.Need("SeparatePos");

    private static CTOMapDataController Data => GlobalManager.main_actor!.GetCTOMapDataController();

    private static EventController Events => GlobalManager.instance.eventService;

    private IEnumerable<XMapIdu> Islands =>
        map.GetSubObjects().Select(child => child.GetComponent<XMapIdu>()).OfType<XMapIdu>();

    public SceneObject? GetMapIduObj(string idu) => map.Find(idu);

    /// <summary>
    /// Does what would take the player's view off the island once he has seen it, unless he asks for something else by
    /// then.
    /// </summary>
    public void AfterShow(Action then)
    {
        StopRoutine(m_afterShow);
        m_afterShow = StartRoutine(Later());

        IEnumerator Later()
        {
            yield return Wait.Until(() => !isShowOn && GlobalManager.cameraController.CanExcuteNextAction);
            yield return Wait.Seconds(PopupDelay);
            yield return Wait.Until(static () => !UIMgr.instance.alreadyShowPanel());
            if (UIMain.inCity)
                then();
        }
    }

    /// <summary>Whether an island has joined the city and lies at rest.</summary>
    public bool IsPartOfCity(string idu) =>
        Island(idu) is { isSeparateState: false, Object.ActiveSelf: true } && Data.StateOf(idu) == DiKuaiState.Unlock;

    /// <summary>Brings the island of a level into view.</summary>
    /// <param name="callback">Hears its "idu" and "obj" on arrival.</param>
    public SceneObject? GetLevelIslandIdu(string levelId, XCallbackFunc? callback)
    {
        var idu = CTOMapDataController.IslandOf(levelId);
        if (idu < 1 || Island(NumberFormat.Key(idu)) is not { } island)
        {
            Log.Warning("warning no island to level " + levelId);
            return null;
        }
        GlobalManager.cameraController.FollowSceneObject(
            island.fireBtnPoint, "zhucheng_speed",
            _ => callback?.Invoke(JsonTree.Create("idu", idu, "obj", island.Object)), false, true);
        return island.Object;
    }

    public void UpdateMapView()
    {
        // The screens of the city can be shown before this component's first frame.
        Start();
        Data.Start();
        var (merging, rising) = (Data.nextMergeIslandIdu, Data.nextSeparateIslandIdu);
        foreach (var island in Islands.Where(island => island != m_onStage))
        {
            (island.isSeparateState, island.isHideAllBian) = (false, false);
            if (merging > 0 && island.m_idu == NumberFormat.Key(merging))
                StartRoutine(Merge(TakeStage(island)));
            else if (rising <= 0 || island.m_idu != NumberFormat.Key(rising))
                ShowAtRest(island);
            else if (merging > 0)
                island.Object.SetActive(false);
            else
                StartRoutine(Rise(TakeStage(island)));
        }
        if (rising <= 0 || merging > 0)
            Events.FireEvent(CommonEventName.UpdateFireButtonPos, JsonTree.Empty);
        CheckWall();
    }

    /// <summary>Shows one island by its state; one that waits rises anew.</summary>
    public void UpdateDiKuaiView(string indexName)
    {
        if (Island(indexName) is not { } island)
            return;
        var state = Data.StateOf(indexName);
        Place(island, state);
        if (state == DiKuaiState.WaitUnlock)
            island.ShowWaitUnlockDiaKuai();
    }

    public void SetDiKuaiData(string index, DiKuaiState state)
    {
        Data.SetState(index, state);
        UpdateDiKuaiView(index);
        CheckWall();
    }

    public void SetDiKuaiWaitUnlockStatePos(string indexName)
    {
        if (GetMapIduObj(indexName) is { } island)
            island.Transform.LocalPosition = GenerateDiKuaiSeparatePos3(indexName);
        else
            Log.Error("error SetDiKuaiWaitUnlockStateView 没有地块 " + indexName);
    }

    public void SetDiKuaiUnlockStatePos(string indexName)
    {
        if (GetMapIduObj(indexName) is not { } island)
            Log.Error("error SetDiKuaiUnlockStateView 没有地块 " + indexName);
        else if (DiKuaiPosData.diKuaiIndexLocalPositionData.TryGetValue(indexName, out var home))
            island.Transform.LocalPosition = home;
        else
            Log.Error("error SetDiKuaiUnlockStateView " + indexName);
    }

    /// <summary>Where an island waits, within the map root.</summary>
    public Vector3 GenerateDiKuaiSeparatePos3(string index) =>
        SeparatePos.Find(index)?.Transform.LocalPosition ?? Vector3.Zero;

    /// <summary>Where the explosion throws an island's plots.</summary>
    public Vector3 GenerateDiKuaiSeparatePaoWuXianEndPos(string index)
    {
        var place = GenerateDiKuaiSeparatePos3(index);
        return place with { X = place.X + (place.X <= 0 ? -ThrowDistance : ThrowDistance) };
    }

    /// <summary>Finds out anew which sides of the plots are coast.</summary>
    public void CheckWall()
    {
        foreach (var island in Islands)
            CheckWallIdu(island.Object);
        foreach (var ways in (ReadOnlySpan<SceneObject?>)[Object.Find("other/Ways"),
            GameHost.Current.Scenes.Find("Outwork/Ways")])
            ways?.GetComponent<WalkArea>()?.Scan();
    }

    public void CheckWallIdu(SceneObject mapIdu)
    {
        if (!mapIdu.ActiveSelf || mapIdu.GetComponent<XMapIdu>() is not { } island)
            return;
        if (island.isHideAllBian)
        {
            island.HideAllBian();
            return;
        }
        foreach (var plot in island.Plots)
            foreach (var wall in plot.Object.GetComponentsInChildren<BlockWallCTOController>())
                plot.ShowBian(wall.Object.Name, wall.CheckHasWall());
    }

    protected override void OnStart()
    {
        Events.SetEventListener(CommonEventName.UpdateMapView, this, _ => UpdateMapView());
        Events.SetEventListener(CommonEventName.ClickDiKuai, this, OnClickDiKuai);
        Events.SetEventListener(CommonEventName.CreateNPCMonster, this, OnCreateNPCMonster);
        Object.Need("other/btnFire").Need<XMapFireButton>().Start();
    }

    /// <summary>An island's merge or rise is over.</summary>
    internal void LeaveStage() => m_onStage = null;

    private XMapIdu TakeStage(XMapIdu island)
    {
        m_showEnd = Time.Now + MaxShowSeconds;
        return m_onStage = island;
    }

    private XMapIdu? Island(string idu) => GetMapIduObj(idu)?.GetComponent<XMapIdu>();

    private void Place(XMapIdu island, DiKuaiState state)
    {
        island.isSeparateState = state == DiKuaiState.WaitUnlock;
        island.Object.SetActive(state is DiKuaiState.Unlock or DiKuaiState.WaitUnlock);
        if (!island.Object.ActiveSelf)
            return;
        island.LayOut();
        if (island.isSeparateState)
            SetDiKuaiWaitUnlockStatePos(island.m_idu);
        else
            SetDiKuaiUnlockStatePos(island.m_idu);
        GlobalManager.cameraController.cityCamera?.Reach(island.fireBtnPoint.GetPosition());
    }

    private void ShowAtRest(XMapIdu island)
    {
        Place(island, Data.StateOf(island.m_idu));
        GuideActionManager.ForceAddClickRect("island_" + island.m_idu, island.fireBtnPoint);
        if (!island.isSeparateState)
        {
            island.SetBianHuangMaterial();
            return;
        }
        island.SetBianRedMaterial();
        CreateSpecialMonster(island.Object);
    }

    private IEnumerator Merge(XMapIdu island)
    {
        (island.isSeparateState, island.isHideAllBian) = (true, true);
        island.Object.SetActive(false);
        HideSpecialMonsters();
        yield return Wait.Seconds(MergeDelay);
        Place(island, DiKuaiState.WaitUnlock);
        island.HideAllBian();
        yield return GlobalManager.cameraController.FlyTo(island.fireBtnPoint, "dikuaibaozha");
        island.ShowMergeToIslandAction();
    }

    private IEnumerator Rise(XMapIdu island)
    {
        Place(island, DiKuaiState.WaitUnlock);
        island.isHideAllBian = true;
        island.SetDiKuaiSinkPos();
        yield return GlobalManager.cameraController.FlyTo(island.fireBtnPoint, "zhucheng_speed");
        island.WaitUnlockAction();
    }

    private void OnClickDiKuai(XEvent e)
    {
        UIMgr.instance.PlaySound("sound/click_button_public", XMapIdu.Voice);
        if (Data.WaitingIsland is { } idu && idu == e.ps.GetString("idu") && m_onStage == null
            && Island(idu) is { Object.ActiveSelf: true, isInAction: false })
            GlobalManager.main_actor!.GetCTOController().EnterScene();
    }
}
