using Movra.Engine.Navigation;

namespace Movra.Game;

/// <summary>
/// Shows the islands around the city according to their states, and starts the animations of merging and rising.
/// </summary>
public sealed partial class CTOMapController : XSmartBehaviour
{
    private const float MergeDelay = 1;
    private const float ThrowDistance = 6;

    /// <summary>Seconds between the end of an island's animation and the popups that waited for it.</summary>
    private const float PopupDelay = 0.2f;

    /// <summary>
    /// Seconds after which popups no longer wait for an island's animation, which may have been interrupted.
    /// </summary>
    private const float MaxAnimationSeconds = 20;

    /// <summary>The island that is merging or rising. No other code may move it meanwhile.</summary>
    private XMapIdu? m_animatedIsland;
    private double m_animationTimeout;
    private RoutineHandle? m_waitingAction;

    /// <summary>The controller of the city's scene, or null while that scene isn't loaded.</summary>
    public static CTOMapController? Current =>
        GlobalManager.main_actor?.FindZubCityController()?.cityRoot?.GetComponent<CTOMapController>();

    /// <summary>Whether an island is merging or rising, so that popups should wait.</summary>
    public bool isShowOn =>
        Time.Now < m_animationTimeout && (m_animatedIsland != null || Data.nextSeparateIslandIdu > 0);

    public SceneObject map => Object.Need("map");

    public SceneObject SeparatePos => Object.Need("SeparatePos");

    private static CTOMapDataController Data => GlobalManager.main_actor!.GetCTOMapDataController();

    private static EventController Events => GlobalManager.instance.eventService;

    private IEnumerable<XMapIdu> Islands =>
        map.GetSubObjects().Select(child => child.GetComponent<XMapIdu>()).OfType<XMapIdu>();

    public SceneObject? GetMapIduObj(string idu) => map.Find(idu);

    /// <summary>
    /// Runs an action that would move the view away from an island, as soon as the island's animation is over. Another
    /// call replaces an action that is still waiting.
    /// </summary>
    public void RunAfterAnimation(Action action)
    {
        StopRoutine(m_waitingAction);
        m_waitingAction = StartRoutine(Later());

        IEnumerator Later()
        {
            yield return Wait.Until(() => !isShowOn && GlobalManager.cameraController.CanExcuteNextAction);
            yield return Wait.Seconds(PopupDelay);
            yield return Wait.Until(static () => !UIMgr.instance.alreadyShowPanel());
            if (UIMain.inCity)
                action();
        }
    }

    /// <summary>Whether an island has joined the city and isn't moving.</summary>
    public bool IsPartOfCity(string idu) =>
        FindIsland(idu) is { isSeparateState: false, Object.ActiveSelf: true }
        && Data.StateOf(idu) == DiKuaiState.Unlock;

    /// <summary>Moves the view to the island of a level.</summary>
    /// <param name="callback">Called on arrival with the island's "idu" and "obj".</param>
    public SceneObject? GetLevelIslandIdu(string levelId, XCallbackFunc? callback)
    {
        var idu = CTOMapDataController.IslandOf(levelId);
        if (idu < 1 || FindIsland(NumberFormat.LevelKey(idu)) is not { } island)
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
        // Start now, because the city's screens can open before this component's first frame.
        Start();
        Data.Start();
        var (merging, rising) = (Data.nextMergeIslandIdu, Data.nextSeparateIslandIdu);
        foreach (var island in Islands.Where(island => island != m_animatedIsland))
        {
            (island.isSeparateState, island.isHideAllBian) = (false, false);
            if (merging > 0 && island.m_idu == NumberFormat.LevelKey(merging))
                StartRoutine(Merge(BeginAnimation(island)));
            else if (rising <= 0 || island.m_idu != NumberFormat.LevelKey(rising))
                ShowWithoutAnimation(island);
            else if (merging > 0)
                island.Object.SetActive(false);
            else
                StartRoutine(Rise(BeginAnimation(island)));
        }
        if (rising <= 0 || merging > 0)
            Events.FireEvent(CommonEventName.UpdateFireButtonPos, JsonTree.Empty);
        CheckWall();
    }

    /// <summary>
    /// Shows an island according to its state. If it can be conquered next, it rises from the sea again.
    /// </summary>
    public void UpdateDiKuaiView(string indexName)
    {
        if (FindIsland(indexName) is not { } island)
            return;
        var state = Data.StateOf(indexName);
        PlaceIsland(island, state);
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

    /// <summary>Returns the position where an island waits to be conquered, in the map's coordinates.</summary>
    public Vector3 GenerateDiKuaiSeparatePos3(string index) =>
        SeparatePos.Find(index)?.Transform.LocalPosition ?? Vector3.Zero;

    /// <summary>Returns the position to which the explosion throws an island's plots.</summary>
    public Vector3 GenerateDiKuaiSeparatePaoWuXianEndPos(string index)
    {
        var place = GenerateDiKuaiSeparatePos3(index);
        return place with { X = place.X + (place.X <= 0 ? -ThrowDistance : ThrowDistance) };
    }

    /// <summary>Updates which sides of the plots are coast, and where figures can walk.</summary>
    public void CheckWall()
    {
        foreach (var island in Islands)
            CheckWallIdu(island.Object);
        foreach (var ways in (ReadOnlySpan<SceneObject?>)[Object.Find("other/Ways"),
            GameHost.Current.Scenes.Find("Outwork/Ways")])
            ways?.GetComponent<WalkArea>()?.Invalidate();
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

    /// <summary>Called when an island has finished merging or rising.</summary>
    internal void EndAnimation() => m_animatedIsland = null;

    private XMapIdu BeginAnimation(XMapIdu island)
    {
        m_animationTimeout = Time.Now + MaxAnimationSeconds;
        return m_animatedIsland = island;
    }

    private XMapIdu? FindIsland(string idu) => GetMapIduObj(idu)?.GetComponent<XMapIdu>();

    private void PlaceIsland(XMapIdu island, DiKuaiState state)
    {
        island.isSeparateState = state == DiKuaiState.WaitUnlock;
        island.Object.SetActive(state is DiKuaiState.Unlock or DiKuaiState.WaitUnlock);
        if (!island.Object.ActiveSelf)
            return;
        island.CreatePlots();
        if (island.isSeparateState)
            SetDiKuaiWaitUnlockStatePos(island.m_idu);
        else
            SetDiKuaiUnlockStatePos(island.m_idu);
        GlobalManager.cameraController.cityCamera?.ExtendArea(island.fireBtnPoint.GetPosition());
    }

    private void ShowWithoutAnimation(XMapIdu island)
    {
        PlaceIsland(island, Data.StateOf(island.m_idu));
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
        PlaceIsland(island, DiKuaiState.WaitUnlock);
        island.HideAllBian();
        yield return GlobalManager.cameraController.FlyTo(island.fireBtnPoint, "dikuaibaozha");
        island.ShowMergeToIslandAction();
    }

    private IEnumerator Rise(XMapIdu island)
    {
        PlaceIsland(island, DiKuaiState.WaitUnlock);
        island.isHideAllBian = true;
        island.SetDiKuaiSinkPos();
        yield return GlobalManager.cameraController.FlyTo(island.fireBtnPoint, "zhucheng_speed");
        island.WaitUnlockAction();
    }

    private void OnClickDiKuai(XEvent e)
    {
        UIMgr.instance.PlaySound("sound/click_button_public", XMapIdu.Voice);
        if (Data.WaitingIsland is { } idu && idu == e.ps.GetString("idu") && m_animatedIsland == null
            && FindIsland(idu) is { Object.ActiveSelf: true, isInAction: false })
            GlobalManager.main_actor!.GetCTOController().EnterScene();
    }
}
