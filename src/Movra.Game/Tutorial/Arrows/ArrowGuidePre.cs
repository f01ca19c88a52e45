namespace Movra.Game;

/// <summary>
/// The guide arrow: it follows its target and goes with it. Without a mask any touch takes it away; with one only the
/// target can be touched.
/// </summary>
[RequiresChild("arrowPre/edge")]
[RequiresChild("msgBg/msg", typeof(Label))]
public class ArrowGuidePre : XSmartBehaviour
{
    // Kinds of masks.
    private const int None = 0, Rectangle = 1, Circle = 2;

    private const int CircleRadius = 50;
    private const int MessageAbove = 160;

    /// <summary>The arrow's tip keeps clear of a target that reaches so far from its middle.</summary>
    private const int Clearance = 28;

    /// <summary>From the tip up to the end of a swing.</summary>
    private const int Length = 100;

    private int m_maskType;

    private ArrowDirection m_direction;

    /// <summary>What the arrow stands on: the target, or the parent of a position.</summary>
    private SceneObject? m_anchor;

    /// <summary>The position in the anchor's space; null for the middle of its widget.</summary>
    private Vector3? m_position;

    private Vector2 m_desktop;

    /// <summary>What the arrow points at; null for a position.</summary>
    public SceneObject? targetObj { get; private set; }

    /// <summary>The caller's own data; "w" and "h" give a rectangular hole another size.</summary>
    [NotInTemplate]
    public JsonTree? extJsonTree { get; private set; }

    /// <summary>The spot on the desktop.</summary>
    public Vector3 arrowPos { get; private set; }

    private SceneObject arrow => Object.Need("arrowPre");

    private SceneObject bg => Object.Need("bg");

    private SceneObject msgBg => Object.Need("msgBg");

    public void SetTargetObj(SceneObject? target, ArrowDirection direction, string txt, int maskType, JsonTree? ext)
    {
        targetObj = target;
        if (target != null)
            ShowAtObj(target, direction, txt, maskType, ext);
    }

    public void ShowAtObj(SceneObject target, ArrowDirection direction, string txt, int maskType, JsonTree? ext)
    {
        // What lies in the scene has no size to cut a hole for.
        var isWidget = target.GetComponent<LayoutBox>() != null;
        m_anchor = target;
        m_position = isWidget ? null : Vector3.Zero;
        Show(direction, txt, isWidget ? maskType : None, ext);
    }

    /// <param name="pos">In the parent's space, on a screen or in the scene.</param>
    public void ShowAtPos(SceneObject parent, Vector3 pos, string txt, JsonTree? ext)
    {
        targetObj = null;
        m_anchor = parent;
        m_position = pos;
        Show(ArrowDirection.BUTTOM, txt, None, ext);
    }

    /// <summary>Shades all but the target, or nothing for 0.</summary>
    public void ShowMask(int maskType)
    {
        m_maskType = targetObj != null ? maskType : None;
        bg.SetActive(m_maskType != None);
        if (m_maskType == None)
            return;
        var half = HoleSize() / 2;
        var shade = bg.Need<XTextureWithScreenMask>();
        var spot = arrow.GetPosition();
        if (m_maskType == Circle)
            shade.SetMaskCenter(spot.X, spot.Y, half.X, half.X);
        else
            shade.SetRectCenter(spot.X, spot.Y, half.X / m_desktop.X, half.Y / m_desktop.Y);

        // Four touchable bands leave the hole open.
        var (low, high) = (m_desktop / 2 - half + arrowPos.AsVector2(), m_desktop / 2 - half - arrowPos.AsVector2());
        Band("before").Width = (int)Math.Max(0, low.X);
        Band("below").Height = (int)Math.Max(0, low.Y);
        Band("after").Width = (int)Math.Max(0, high.X);
        Band("above").Height = (int)Math.Max(0, high.Y);

        Widget Band(string name) => bg.Need(name).Need<Widget>();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        PointerEvents.Current.Pressed += OnPressed;
        PointerEvents.Current.Clicked += OnClicked;
    }

    protected override void OnDisabled()
    {
        PointerEvents.Current.Pressed -= OnPressed;
        PointerEvents.Current.Clicked -= OnClicked;
        base.OnDisabled();
    }

    protected override void OnLateRenderFrameUpdate()
    {
        if (m_anchor == null || !m_anchor.ActiveInHierarchy)
            ArrowManager.RemoveArrow();
        else if (FindSpot() != arrowPos || UIMgr.desktopFullSize != m_desktop)
            Place();
    }

    private void Show(ArrowDirection direction, string txt, int maskType, JsonTree? ext)
    {
        (extJsonTree, m_maskType, m_direction) = (ext, maskType, direction);
        // At the edge of a larger widget it leaves the label free.
        var size = m_position == null ? m_anchor!.Need<LayoutBox>().LocalRect : default;
        var reach = (direction is ArrowDirection.LEFT or ArrowDirection.RIGHT ? size.Width : size.Height) / 2;
        arrow.Need("edge").Transform.LocalPosition = new Vector3(0, Math.Max(0, reach - Clearance), 0);
        msgBg.SetActive(txt != "");
        msgBg.GetWidget<Label>("msg").Text = txt;
        Place();
    }

    private void Place()
    {
        (arrowPos, m_desktop) = (FindSpot(), UIMgr.desktopFullSize);
        arrow.Transform.LocalPosition = arrowPos;
        // A target that is scrolled out of view has something else in its place.
        arrow.SetActive(m_anchor!.GetComponentInParent<Panel>()?.Shows(arrow.GetPosition()) != false);
        arrow.Transform.LocalEulerAngles = ArrowGuide.TurnOf(DirectionInWindow());
        if (msgBg.ActiveSelf)
        {
            msgBg.Transform.LocalPosition = arrowPos + new Vector3(0, MessageAbove, 0);
            UIMgr.EnsureUIInDesktop(msgBg);
        }
        ShowMask(m_maskType);
    }

    /// <summary>
    /// Beside a target at the window's edge nobody would see the arrow: it comes from the other side.
    /// </summary>
    private ArrowDirection DirectionInWindow()
    {
        var length = arrow.Need("edge").Transform.LocalPosition.Y + Length;
        var room = m_desktop / 2 - new Vector2(length);
        return m_direction switch
        {
            ArrowDirection.NONE or ArrowDirection.BUTTOM when arrowPos.Y > room.Y => ArrowDirection.TOP,
            ArrowDirection.TOP when arrowPos.Y < -room.Y => ArrowDirection.BUTTOM,
            ArrowDirection.LEFT when arrowPos.X > room.X => ArrowDirection.RIGHT,
            ArrowDirection.RIGHT when arrowPos.X < -room.X => ArrowDirection.LEFT,
            _ => m_direction,
        };
    }

    private Vector3 FindSpot() => ArrowManager.SpotOf(m_anchor!, m_position);

    private Vector2 HoleSize()
    {
        if (m_maskType != Rectangle)
            return new Vector2(m_maskType == Circle ? 2 * CircleRadius : 0);
        if ((extJsonTree?.GetInt("w"), extJsonTree?.GetInt("h")) is ( >= 1 and { } width, >= 1 and { } height))
            return new Vector2(width, height);
        var target = targetObj!.Need<LayoutBox>();
        return new Vector2(target.Width, target.Height);
    }

    private void OnPressed(SceneObject? touched, bool isPressed)
    {
        if (isPressed && m_maskType == None)
            ArrowManager.RemoveArrow();
    }

    /// <summary>What isn't the mask lies in its hole.</summary>
    private void OnClicked(SceneObject? touched)
    {
        if (m_maskType == None || touched?.Parent != bg)
            ArrowManager.RemoveArrow();
    }
}
