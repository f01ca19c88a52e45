/*
 * Runs the overview from opening to closing. OnStart binds the controls, and Draw shows what is
 * known locally, then requests the kingdom's flag list. When the reply arrives, UpdateInfo stores
 * it in data and rebuilds wonders, tip, members, outlines, buildings and battles from it. Taps on
 * the land are ignored while canClickMap is false, which the outline code controls.
 */
namespace Movra.Game;

/// <summary>
/// The overview of a kingdom on the new map, with its wonders, alliances and battles. A tap moves the world map to the
/// tapped cell.
/// </summary>
public sealed partial class MiniWorld : OverviewScreen
{
    public const string Screen = "MiniWorldUI";

    private const string showResBuildKey = "MiniWorld.showResBuild", GreatWonderId = "100";

    /// <summary>
    /// Starts as an empty tree, so a tap on "ResBuildBtn" can rebuild the buildings before the
    /// first reply.
    /// </summary>
    private JsonTree data = JsonTree.Empty;
    private List<JsonTree> m_openTimes = [];

    /// <summary>
    /// Without a stored setting the default of 1 applies, so mines are shown until the player turns
    /// them off.
    /// </summary>
    private static bool showResBuild => PlayerPrefsManager.GetInt(showResBuildKey, 1) == 1;

    private static string GuideSeenKey => "miniworldGuide." + Lord.uidk;

    private bool canClickMap
    {
        get;
        set
        {
            // The setter keeps "tcpLoading" visible exactly while the map is locked. The initial
            // value goes straight to the field, so SetActive isn't called during construction.
            field = value;
            SetActive("tcpLoading", !value);
        }
    } = true;

    public static void Show() => UIMgr.instance.ShowUI(Screen);

    public bool CheckCanClickMap() => canClickMap;

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        // Drops queued borders, so that no tracing goes on for a closed screen.
        ClearOutlines();
    }

    protected override void OnStart()
    {
        base.OnStart();
        StartSmartUpdate();
        BindControls(OnLandTapped);
        OnTap("tipsBtn", () => UIWonderOpenTime.Show(m_openTimes));
        OnTap("GuideBtn", () =>
        {
            PlayerPrefsManager.SetInt(GuideSeenKey, 1);
            SetActive("tips", false);
            GlobalManager.instance.guideMgr.TriggerGuide("cleanGuide", "MiniWorldGuide");
            MiniWorldGuide.Show();
        });
        OnTap("ResBuildBtn", () =>
        {
            PlayerPrefsManager.SetInt(showResBuildKey, showResBuild ? 0 : 1);
            // Reads back the setting just stored, so the check mark and UpdateUnionBuild agree.
            SetActive("selected", showResBuild);
            UpdateUnionBuild();
        });
        Player.GetEventController()
            .SetEventListener(CommonEventName.UpdateMapUnionFlag, this, _ => ShowAllianceMarks());
    }

    protected override void Draw()
    {
        var (x, y) = ((int)UIWorldMap.CurPos.X, (int)UIWorldMap.CurPos.Y);
        ShowPositions((x, y));
        SetActive("selected", showResBuild);
        SetActive("GuideBtn", !GlobalManager.IS_ANCIENT);
        SetActive("tips", PlayerPrefsManager.GetInt(GuideSeenKey, 0) == 0);
        CenterOn(GetPicturePoint(x, y));
        RemoveMarkers("islands");
        foreach (var island in World.closeIsland)
            ShowLand(AddMarker("island_item", "islands", StringPool.Get(island), (0, 0)).Need<Picture>(), island);
        ShowAllianceMarks();
        World.ReqGetKingdomFlagList(PlayerInfo.k, 0, UpdateInfo);
        GlobalManager.instance.guideMgr.TriggerGuide("EnterView", "MiniWorld");
    }

    /// <summary>
    /// All three conditions must hold. Days counts whole days only: if WonderHideDay were 3, a
    /// small wonder opening in 2 days and 23 hours would be shown, and one opening in exactly 3
    /// days hidden. A wonder without a row isn't hidden.
    /// </summary>
    private static bool IsWonderHidden(JsonTree overview, string id) =>
        PlayerInfo.k >= WorldController.WonderHideSever
            && Wonders?.GetSubJsonTree(id)?.GetInt("type") == (int)WonderType.Small
        && TimeSpan.FromSeconds(overview.GetInt("wonderOpenTime." + id) - Now).Days >= WorldController.WonderHideDay;

    private void CenterOn(Vector2 point)
    {
        var view = xWidget<ScrollView>("Scroll_View");
        view.ResetPosition();
        // The point goes from picture space through world space to the view's space. Scrolling by
        // its distance from the centre brings it there, and the last call then pulls the view back
        // within its bounds, so a point near an edge may end up off centre.
        var target = view.Transform.InverseTransformPoint(mapCollider.Transform.TransformPoint(new Vector3(point, 0)));
        view.ScrollBy(view.Panel.LocalRect.Center - new Vector2(target.X, target.Y), instant: true);
        view.RestrictWithinBounds(instant: true);
    }

    private void OnLandTapped(Vector2 point)
    {
        // Integer division snaps both coordinates to multiples of 4, towards zero. If X rounds to
        // 7, 14 / 4 * 4 gives 12; if Y rounds to -22, the sign is flipped and 22 / 4 * 4 gives 20.
        if (canClickMap)
            JumpTo(2 * (int)MathF.Round(point.X / gridW) / 4 * 4, -(int)MathF.Round(point.Y / gridH * 2) / 4 * 4);
    }

    private void UpdateInfo()
    {
        // The reply may arrive after the screen has been closed.
        if (this == null || !IsActive())
            return;
        // Must come first, because the steps below read data.
        data = World.miniWorldData ?? JsonTree.Empty;
        InitWonder();
        UpdateWonderWarTip();
        AddMemberMarkers("unionPlayer", data.GetSubJsonTree("pos"));
        UpdateOutlines();
        UpdateUnionBuild();
        UpdateBattleInfo();
    }

    private void UpdateWonderWarTip()
    {
        var times = data.GetSubJsonTree(GlobalManager.IS_NEW_MAP ? "wonderOpenTime" : "openTimeArr", JsonTree.Empty);
        // Sorted by time, so that the first entry is the earliest opening.
        m_openTimes =
            [.. times.Keys.OrderBy(type => times.GetInt(type))
                .Select(type => JsonTree.Create("type", type, "time", times.GetInt(type)))];
        var first = m_openTimes.FirstOrDefault() ?? JsonTree.Empty;
        // On the new map the countdown is for the wonder GreatWonderId; otherwise it is for the
        // earliest entry.
        var (kind, time) = GlobalManager.IS_NEW_MAP
            ? ("1", times.GetInt(GreatWonderId))
            : (first.GetString("type"), first.GetInt("time"));
        SetActive("contest", true);
        SetActive("tipsBtn", m_openTimes.Count > 0);
        if (GlobalManager.SELF_IN_ANCIENT)
            ShowTip(null, 0, "ancient_battleground");
        else
            ShowTip(time > Now ? Text("wonderCountdown_" + kind) + " " : null, time);
    }
}
