using Movra.Engine.Navigation;

namespace Movra.Game;

/// <summary>
/// Shows the islands around the city according to their states. Starts the animations of islands that rise from the sea
/// or join the city.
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

    /// <summary>The island that is rising or joining the city. <see cref="UpdateMapView"/> leaves it alone.</summary>
    private XMapIdu? m_animatedIsland;
    private double m_animationTimeout;
    private RoutineHandle? m_waitingAction;

    /// <summary>The controller of the city's scene, or null while that scene isn't loaded.</summary>
    public static CTOMapController? Current =>
        GlobalManager.main_actor?.FindZubCityController()?.cityRoot?.GetComponent<CTOMapController>();

    /// <summary>
    /// Whether popups should wait, because an island is rising or joining the city, or is about to rise.
    /// </summary>
    public bool isShowOn =>
        Time.Now < m_animationTimeout && (m_animatedIsland != null || IslandStates.nextSeparateIslandIdu > 0);

    public SceneObject map => Object.Need("map");

    public SceneObject SeparatePos => Object.Need("SeparatePos");

    private static CTOMapDataController IslandStates => GlobalManager.main_actor!.GetCTOMapDataController();

    private static EventController Events => GlobalManager.instance.eventService;

    private IEnumerable<XMapIdu> Islands =>
        map.GetSubObjects().Select(child => child.GetComponent<XMapIdu>()).OfType<XMapIdu>();

    public SceneObject? GetMapIduObj(string islandNumber) => map.Find(islandNumber);

    /// <summary>
    /// Runs an action in the city once no island is animated, the camera can move and no screen is open. Another call
    /// replaces an action that is still waiting.
    /// </summary>
    public void RunAfterAnimation(Action action)
    {
        StopRoutine(m_waitingAction);
        m_waitingAction = StartRoutine(RunWhenIdle());

        IEnumerator RunWhenIdle()
        {
            yield return Wait.Until(() => !isShowOn && GlobalManager.cameraController.CanExcuteNextAction);
            yield return Wait.Seconds(PopupDelay);
            yield return Wait.Until(static () => !UIMgr.instance.alreadyShowPanel());
            if (UIMain.inCity)
                action();
        }
    }

    /// <summary>Whether an island has joined the city and isn't moving.</summary>
    public bool IsPartOfCity(string islandNumber) =>
        FindIsland(islandNumber) is { isSeparateState: false, Object.ActiveSelf: true }
        && IslandStates.StateOf(islandNumber) == DiKuaiState.Unlock;

    /// <summary>
    /// Moves the view to the island of a level and returns the island. Returns null if the level has none.
    /// </summary>
    /// <param name="callback">Called on arrival with the island's number ("idu") and object ("obj").</param>
    public SceneObject? GetLevelIslandIdu(string levelId, XCallbackFunc? callback)
    {
        var islandNumber = CTOMapDataController.IslandOf(levelId);
        if (islandNumber < 1 || FindIsland(NumberFormat.ToInvariant(islandNumber)) is not { } island)
        {
            Log.Warning("warning no island to level " + levelId);
            return null;
        }
        GlobalManager.cameraController.FollowSceneObject(
            island.fireBtnPoint, "zhucheng_speed",
            _ => callback?.Invoke(JsonTree.Create("idu", islandNumber, "obj", island.Object)), false, true);
        return island.Object;
    }

    public void UpdateMapView()
    {
        // Initialise now, because the city's screens can open before this component's first frame.
        Start();
        IslandStates.Start();
        var (mergingNumber, risingNumber) = (IslandStates.nextMergeIslandIdu, IslandStates.nextSeparateIslandIdu);
        foreach (var island in Islands.Where(island => island != m_animatedIsland))
        {
            (island.isSeparateState, island.isHideAllBian) = (false, false);
            if (mergingNumber > 0 && island.m_idu == NumberFormat.ToInvariant(mergingNumber))
                StartRoutine(Merge(BeginAnimation(island)));
            else if (risingNumber <= 0 || island.m_idu != NumberFormat.ToInvariant(risingNumber))
                ShowWithoutAnimation(island);
            else if (mergingNumber > 0)
                island.Object.SetActive(false);
            else
                StartRoutine(Rise(BeginAnimation(island)));
        }
        if (risingNumber <= 0 || mergingNumber > 0)
            Events.FireEvent(CommonEventName.UpdateFireButtonPos, JsonTree.Empty);
        CheckWall();
    }

    /// <summary>
    /// Shows an island according to its state. The island that can be conquered next rises from the sea again.
    /// </summary>
    public void UpdateDiKuaiView(string islandNumber)
    {
        if (FindIsland(islandNumber) is not { } island)
            return;
        var state = IslandStates.StateOf(islandNumber);
        PlaceIsland(island, state);
        if (state == DiKuaiState.WaitUnlock)
            island.ShowWaitUnlockDiaKuai();
    }

    public void SetDiKuaiData(string islandNumber, DiKuaiState state)
    {
        IslandStates.SetState(islandNumber, state);
        UpdateDiKuaiView(islandNumber);
        CheckWall();
    }

    /// <summary>Moves an island to the position where it waits to be conquered.</summary>
    public void SetDiKuaiWaitUnlockStatePos(string islandNumber)
    {
        if (GetMapIduObj(islandNumber) is { } island)
            island.Transform.LocalPosition = GenerateDiKuaiSeparatePos3(islandNumber);
        else
            Log.Error("error SetDiKuaiWaitUnlockStateView 没有地块 " + islandNumber);
    }

    /// <summary>Moves an island to its final position at the city.</summary>
    public void SetDiKuaiUnlockStatePos(string islandNumber)
    {
        if (GetMapIduObj(islandNumber) is not { } island)
            Log.Error("error SetDiKuaiUnlockStateView 没有地块 " + islandNumber);
        else if (DiKuaiPosData.diKuaiIndexLocalPositionData.TryGetValue(islandNumber, out var finalPosition))
            island.Transform.LocalPosition = finalPosition;
        else
            Log.Error("error SetDiKuaiUnlockStateView " + islandNumber);
    }

    /// <summary>Returns the position where an island waits to be conquered, in the map's coordinates.</summary>
    public Vector3 GenerateDiKuaiSeparatePos3(string islandNumber) =>
        SeparatePos.Find(islandNumber)?.Transform.LocalPosition ?? Vector3.Zero;

    /// <summary>Returns the position to which the plots of a conquered island are thrown when it explodes.</summary>
    public Vector3 GenerateDiKuaiSeparatePaoWuXianEndPos(string islandNumber)
    {
        var position = GenerateDiKuaiSeparatePos3(islandNumber);
        return position with { X = position.X + (position.X <= 0 ? -ThrowDistance : ThrowDistance) };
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

    public void CheckWallIdu(SceneObject islandObject)
    {
        if (!islandObject.ActiveSelf || islandObject.GetComponent<XMapIdu>() is not { } island)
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

    /// <summary>Called when an island has risen or has joined the city.</summary>
    internal void OnAnimationEnded() => m_animatedIsland = null;

    private XMapIdu BeginAnimation(XMapIdu island)
    {
        m_animationTimeout = Time.Now + MaxAnimationSeconds;
        return m_animatedIsland = island;
    }

    private XMapIdu? FindIsland(string islandNumber) => GetMapIduObj(islandNumber)?.GetComponent<XMapIdu>();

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
        PlaceIsland(island, IslandStates.StateOf(island.m_idu));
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
        UIMgr.instance.PlaySound("sound/click_button_public", XMapIdu.SoundChannel);
        if (IslandStates.NextConquerableIsland is { } islandNumber && islandNumber == e.ps.GetString("idu")
            && m_animatedIsland == null
            && FindIsland(islandNumber) is { Object.ActiveSelf: true, isInAction: false })
            GlobalManager.main_actor!.GetCTOController().EnterScene();
    }
}
