namespace Movra.Game;

/// <summary>
/// Blocks all taps except those on the target of a guide step. The mask follows the target, and is hidden while a
/// window covers the target. It closes when the target disappears; the step then stays open.
/// </summary>
[RequiresChild("arrow/arrowPre")]
public class UIScreenMask : XUI, IPointerBarrier
{
    public const string Screen = "ScreenMaskUI";

    private const string IslandTapped = "ClickDiKuai";
    private const int Depth = 10000, SlotOffset = 90;
    private const int Rectangle = 1, Circle = 2;

    /// <summary>
    /// The number of seconds after which a mask without a target closes, in case its caller never removes it.
    /// </summary>
    private const float MaxSecondsWithoutTarget = 5;

    private GuideObj? m_guide;
    private SceneObject? m_target;
    private bool m_isSkipped;
    private int m_shownFrame;
    private double m_shownAt;

    public UIScreenMask() =>
        (uiType, m_clickThrough, m_autoBringFront, startsAtOnce, initDepth) = (UI_TYPE.TOP, true, false, true, Depth);

    private static GuideManager Guide => GlobalManager.instance.guideMgr;

    // Drags and wheel turns on the mask mustn't move the city, and with it the target.
    bool IPointerBarrier.IsBarrier => true;

    private bool IsIsland => m_guide?.action == EnumGuideAction.ClickBattleIsland;

    private XTextureWithScreenMask Shade => xWidget<XTextureWithScreenMask>("bg");

    public static void Show(GuideObj guide) => UIMgr.instance.ShowUI(Screen, JsonTree.Create("guide", guide));

    /// <summary>Shows a mask without a target, which blocks all taps.</summary>
    public static void ShowFull(bool isDark) => UIMgr.instance.ShowUI(Screen, JsonTree.Create("is_dark", isDark));

    public override void OnShow(XEvent e)
    {
        BatteryMgr.instance.OnShowGuideDialog(true);
        base.OnShow(e);
        m_guide = GuideObj.FromArguments(e.ps);
        m_target = null;
        m_isSkipped = false;
        m_shownFrame = Time.Frame;
        m_shownAt = Time.RealNow;
        Shade.Alpha = e.ps.GetBool("is_dark", true) ? 0.2f : 0;
        Shade.SetMaskCenter(0, 0, 0, 0);
        ShowParts(isBlocking: true, isPointing: false);
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        if (GlobalManager.isQuitting)
            return;
        BatteryMgr.instance.OnShowGuideDialog(false);
        GuideManager.ResumeBattle();
    }

    /// <summary>Closes the mask and completes its step.</summary>
    public void Over()
    {
        var step = m_guide;
        m_guide = null;
        CloseUI();
        if (step != null)
            Guide.CompleteGuideStep(step, true);
    }

    protected override void OnStart()
    {
        base.OnStart();
        xSubObject("hole").SetListener(OnTargetTap, "NULL");
        xButton("closeGuide").SetListener(() => (m_isSkipped, TaskController.isGuiding) = (true, false));
        GlobalManager.instance.eventService.SetEventListener(IslandTapped, this, _ =>
        {
            if (IsActive() && IsIsland)
                Over();
        });
    }

    protected override void OnLateRenderFrameUpdate()
    {
        if (m_guide is null)
        {
            if (Time.RealNow - m_shownAt > MaxSecondsWithoutTarget || UIMgr.instance.alreadyShowPanel())
                CloseUI();
        }
        // Looks for the target one frame after the mask has opened, when the target's position is known.
        else if (Time.Frame > m_shownFrame && (m_target is not null || FindTarget(m_guide)))
        {
            if (m_target == null || !m_target.ActiveInHierarchy || m_isSkipped && IsTouchOutside())
                CloseUI();
            else if (IsCovered(m_target))
                ShowParts(isBlocking: false, isPointing: false);
            else
                UpdateTargetPosition(m_guide, m_target);
        }
    }

    /// <summary>Whether a window is open that doesn't contain the target.</summary>
    internal static bool IsCovered(SceneObject target) =>
        UIMgr.instance.GetCurrentUI() is { } window && !UIMgr.IsMainScreenOrOverlay(window.uiName)
            && !target.IsDescendantOf(window.Object);

    private bool IsTouchOutside() =>
        PointerEvents.Current.LastTouched is not { } touched || !touched.IsDescendantOf(Object);

    private bool FindTarget(GuideObj step)
    {
        if (step.action == EnumGuideAction.movePosToPos)
        {
            Over();
            return false;
        }
        m_target = GuideActionManager.GetClickRect(step.Param(0));
        Guide.CountMissingTargets(m_target != null && m_target.ActiveInHierarchy);
        if (m_target != null)
            return true;
        GlobalManager.LogException(
            new KeyNotFoundException(
                $"uiscreenmask clickobj is null, clickObjName:{step.Param(0)} guide id:{step.id}"));
        CloseUI();
        return false;
    }

    private void ShowParts(bool isBlocking, bool isPointing)
    {
        Shade.Object.SetActive(isBlocking);
        xSubObject("closeGuide").SetActive(isBlocking && isPointing);
        xSubObject("hole").SetActive(isPointing);
        xSubObject("arrow").SetActive(isPointing);
    }

    private void UpdateTargetPosition(GuideObj step, SceneObject target)
    {
        // After the player has tapped "Skip", blocks no taps, and hides this arrow while another guide arrow is
        // visible.
        ShowParts(!m_isSkipped, isPointing: !m_isSkipped || ArrowManager.arrowObj is not { ActiveSelf: true });
        // Places the "Skip" button at the top if a window is open in the city, otherwise further down, where it covers
        // no other buttons.
        xWidget<Widget>("closeGuide").Top =
            GlobalManager.instance.currentState is CtoCityState && UIMgr.instance.alreadyShowPanel() ? 12 : 660;
        var box = target.GetComponent<LayoutBox>();
        var key = step.Param(0);
        var hole = xWidget<Widget>("hole");
        var centre = ArrowManager.GetUIPosition(target, null);
        if (key.Contains("CityGrid_", StringComparison.Ordinal) && key != "CityGrid_Icon_1")
            centre.Y += SlotOffset;
        var shape = IsIsland
            ? Circle
            : step.action == EnumGuideAction.moveHeroToPos ? Rectangle : step.actionParam!.GetInt("1");
        var radius = shape == Circle ? step.actionParam!.GetInt(IsIsland ? "1" : "2") : 0;
        (hole.Width, hole.Height) = shape == Rectangle && box != null
            ? (box.Width, box.Height)
            : (2 * radius, 2 * radius);
        hole.Transform.LocalPosition = xSubObject("arrowPre").Transform.LocalPosition = centre;

        var holePosition = hole.Object.GetPosition();
        var desktop = UIMgr.desktopFullSize;
        if (shape == Circle)
            Shade.SetMaskCenter(holePosition.X, holePosition.Y, radius, radius);
        else
            Shade.SetRectCenter(holePosition.X, holePosition.Y, hole.Width / 2f / desktop.X,
                hole.Height / 2f / desktop.Y);
    }

    /// <summary>
    /// Completes the step and does what a tap on the target does, even if something else lies over the target.
    /// </summary>
    private void OnTargetTap()
    {
        if (m_guide is not { } step || m_target is not { } target || target == null)
            return;
        if (IsIsland)
        {
            GlobalManager.instance.eventService.FireEvent(IslandTapped,
                JsonTree.Create("idu", step.Param(0).Split('_')[^1]));
            return;
        }
        Over();
        if (Guide.m_jumpBuildId is { Length: > 0 } building)
        {
            UIBuildBuildingInfo.GuideShow(building, step.Param(0));
            Guide.m_jumpBuildId = "";
        }
        else if (step.action == EnumGuideAction.clickResTile)
        {
            UIMgr.instance.GetUI(UIWorldMap.Screen)?.Need<UIWorldMap>().OnMapClick();
        }
        else
        {
            PointerEvents.Current.ClickOn(target.GetComponentInChildren<TouchArea>()?.Object ?? target);
        }
    }
}
