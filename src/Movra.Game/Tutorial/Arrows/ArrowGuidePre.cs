namespace Movra.Game;

/// <summary>
/// The guide arrow. It follows its target and disappears with it. Without a mask, any touch removes the arrow; with a
/// mask, only the target can be touched.
/// </summary>
[RequiresChild("arrowPre/edge")]
[RequiresChild("msgBg/msg", typeof(Label))]
public class ArrowGuidePre : XSmartBehaviour
{
    // The kinds of masks.
    private const int None = 0, Rectangle = 1, Circle = 2;

    private const int CircleRadius = 50;
    private const int MessageDistance = 160;

    /// <summary>
    /// The arrow points at the centre of a target whose half size is at most this. For larger targets it moves towards
    /// the edge.
    /// </summary>
    private const int MaxCenteredHalfSize = 28;

    /// <summary>The distance from the arrow's tip to its far end at the top of a swing.</summary>
    private const int ArrowLength = 100;

    private int m_maskType;

    private ArrowDirection m_direction;

    /// <summary>The object that the arrow follows: the target, or the parent of a fixed position.</summary>
    private SceneObject? m_anchor;

    /// <summary>The position in the anchor's space; null for the centre of the anchor's widget.</summary>
    private Vector3? m_position;

    private Vector2 m_desktop;

    /// <summary>The object that the arrow points at; null for a fixed position.</summary>
    public SceneObject? targetObj { get; private set; }

    /// <summary>
    /// Data of the caller. If it contains "w" and "h", they are the size of a rectangular hole in the mask.
    /// </summary>
    [NotInTemplate]
    public JsonTree? extJsonTree { get; private set; }

    /// <summary>The position on the desktop.</summary>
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
        // Objects in the scene have no size, so the mask can't have a hole for them.
        var isWidget = target.GetComponent<LayoutBox>() != null;
        m_anchor = target;
        m_position = isWidget ? null : Vector3.Zero;
        Show(direction, txt, isWidget ? maskType : None, ext);
    }

    /// <param name="pos">The position in the parent's space. The parent can be on a screen or in the scene.</param>
    public void ShowAtPos(SceneObject parent, Vector3 pos, string txt, JsonTree? ext)
    {
        targetObj = null;
        m_anchor = parent;
        m_position = pos;
        Show(ArrowDirection.BUTTOM, txt, None, ext);
    }

    /// <summary>Shades everything except the target. The mask type 0 removes the shade.</summary>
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

        // Blocks touches with four bands around the hole.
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
        // Moves the arrow towards the edge of a large widget, so that it doesn't cover the label.
        var size = m_position == null ? m_anchor!.Need<LayoutBox>().LocalRect : default;
        var reach = (direction is ArrowDirection.LEFT or ArrowDirection.RIGHT ? size.Width : size.Height) / 2;
        arrow.Need("edge").Transform.LocalPosition = new Vector3(0, Math.Max(0, reach - MaxCenteredHalfSize), 0);
        msgBg.SetActive(txt != "");
        msgBg.GetWidget<Label>("msg").Text = txt;
        Place();
    }

    private void Place()
    {
        (arrowPos, m_desktop) = (FindSpot(), UIMgr.desktopFullSize);
        arrow.Transform.LocalPosition = arrowPos;
        // Hides the arrow while the target is scrolled out of view; it would point at something else.
        arrow.SetActive(m_anchor!.GetComponentInParent<Panel>()?.ShowsPoint(arrow.GetPosition()) != false);
        arrow.Transform.LocalEulerAngles = ArrowGuide.RotationOf(DirectionInWindow());
        if (msgBg.ActiveSelf)
        {
            msgBg.Transform.LocalPosition = arrowPos + new Vector3(0, MessageDistance, 0);
            UIMgr.EnsureUIInDesktop(msgBg);
        }
        ShowMask(m_maskType);
    }

    /// <summary>
    /// Returns the direction of the arrow. It is reversed if the arrow would otherwise lie outside the window.
    /// </summary>
    private ArrowDirection DirectionInWindow()
    {
        var length = arrow.Need("edge").Transform.LocalPosition.Y + ArrowLength;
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

    private Vector3 FindSpot() => ArrowManager.FindDesktopPosition(m_anchor!, m_position);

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

    /// <summary>Removes the arrow when the target is clicked. Clicks on the mask are ignored.</summary>
    private void OnClicked(SceneObject? touched)
    {
        if (m_maskType == None || touched?.Parent != bg)
            ArrowManager.RemoveArrow();
    }
}
