namespace Movra.Game;

/// <summary>
/// The guide arrow. It follows its target and disappears with it. It can have a mask, which darkens the rest of the
/// screen and lets only the target be touched. Without a mask, any touch removes the arrow.
/// </summary>
[RequiresChild("arrowPre/edge")]
[RequiresChild("msgBg/msg", typeof(Label))]
public class ArrowGuidePre : XSmartBehaviour
{
    // The mask types: no mask, or a mask with a hole of this shape.
    private const int None = 0, Rectangle = 1, Circle = 2;

    private const int CircleRadius = 50;
    private const int MessageDistance = 160;

    /// <summary>
    /// Half the size of the largest target that has the arrow at its centre. For a larger target, the arrow moves
    /// towards the edge.
    /// </summary>
    private const int MaxCenteredHalfSize = 28;

    /// <summary>The space that the bouncing arrow needs, from its tip to its far end.</summary>
    private const int ArrowLength = 100;

    private int m_maskType;

    private ArrowDirection m_direction;

    /// <summary>The object that the arrow follows: the target, or the parent of a fixed position.</summary>
    private SceneObject? m_anchor;

    /// <summary>The position in the anchor's local coordinates; null for the centre of the anchor's widget.</summary>
    private Vector3? m_position;

    private Vector2 m_desktopSize;

    /// <summary>The object that the arrow points at; null for a fixed position.</summary>
    public SceneObject? targetObj { get; private set; }

    /// <summary>
    /// Data that the caller has passed. If it contains "w" and "h", they are the size of a rectangular hole in the
    /// mask.
    /// </summary>
    [NotInTemplate]
    public JsonTree? extJsonTree { get; private set; }

    /// <summary>The arrow's position in the coordinates of the UI root.</summary>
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
        // Shows no mask for objects in the scene. They have no size, so the mask couldn't have a hole for them.
        var isWidget = target.GetComponent<LayoutBox>() != null;
        m_anchor = target;
        m_position = isWidget ? null : Vector3.Zero;
        Show(direction, txt, isWidget ? maskType : None, ext);
    }

    /// <param name="pos">A position in the parent's local coordinates. The parent can be on a screen or in the
    /// scene.</param>
    public void ShowAtPos(SceneObject parent, Vector3 pos, string txt, JsonTree? ext)
    {
        targetObj = null;
        m_anchor = parent;
        m_position = pos;
        Show(ArrowDirection.BUTTOM, txt, None, ext);
    }

    /// <summary>
    /// Darkens the screen and blocks touches, except at the target. The mask type 0 removes the mask.
    /// </summary>
    public void ShowMask(int maskType)
    {
        m_maskType = targetObj != null ? maskType : None;
        bg.SetActive(m_maskType != None);
        if (m_maskType == None)
            return;
        var halfHoleSize = HoleSize() / 2;
        var shade = bg.Need<XTextureWithScreenMask>();
        var center = arrow.GetPosition();
        if (m_maskType == Circle)
            shade.SetMaskCenter(center.X, center.Y, halfHoleSize.X, halfHoleSize.X);
        else
            shade.SetRectCenter(center.X, center.Y, halfHoleSize.X / m_desktopSize.X, halfHoleSize.Y / m_desktopSize.Y);

        // Blocks touches outside the hole with four widgets that surround it.
        var (low, high) =
            (m_desktopSize / 2 - halfHoleSize + arrowPos.AsVector2(),
                m_desktopSize / 2 - halfHoleSize - arrowPos.AsVector2());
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
        else if (FindPosition() != arrowPos || UIMgr.desktopFullSize != m_desktopSize)
            PlaceArrow();
    }

    private void Show(ArrowDirection direction, string txt, int maskType, JsonTree? ext)
    {
        (extJsonTree, m_maskType, m_direction) = (ext, maskType, direction);
        // Moves the arrow towards the edge of a large widget, so that it doesn't cover the widget's text.
        var targetRect = m_position == null ? m_anchor!.Need<LayoutBox>().LocalRect : default;
        var halfSize =
            (direction is ArrowDirection.LEFT or ArrowDirection.RIGHT ? targetRect.Width : targetRect.Height) / 2;
        arrow.Need("edge").Transform.LocalPosition = new Vector3(0, Math.Max(0, halfSize - MaxCenteredHalfSize), 0);
        msgBg.SetActive(txt != "");
        msgBg.GetWidget<Label>("msg").Text = txt;
        PlaceArrow();
    }

    private void PlaceArrow()
    {
        (arrowPos, m_desktopSize) = (FindPosition(), UIMgr.desktopFullSize);
        arrow.Transform.LocalPosition = arrowPos;
        // Hides the arrow while the target is scrolled out of view, because it would point at something else.
        arrow.SetActive(m_anchor!.GetComponentInParent<Panel>()?.ShowsPoint(arrow.GetPosition()) != false);
        arrow.Transform.LocalEulerAngles = ArrowGuide.RotationOf(DirectionInWindow());
        if (msgBg.ActiveSelf)
        {
            msgBg.Transform.LocalPosition = arrowPos + new Vector3(0, MessageDistance, 0);
            UIMgr.EnsureUIInDesktop(msgBg);
        }
        ShowMask(m_maskType);
    }

    /// <summary>Returns the arrow's direction, reversed if the arrow would otherwise lie outside the window.</summary>
    private ArrowDirection DirectionInWindow()
    {
        var length = arrow.Need("edge").Transform.LocalPosition.Y + ArrowLength;
        var limit = m_desktopSize / 2 - new Vector2(length);
        return m_direction switch
        {
            ArrowDirection.NONE or ArrowDirection.BUTTOM when arrowPos.Y > limit.Y => ArrowDirection.TOP,
            ArrowDirection.TOP when arrowPos.Y < -limit.Y => ArrowDirection.BUTTOM,
            ArrowDirection.LEFT when arrowPos.X > limit.X => ArrowDirection.RIGHT,
            ArrowDirection.RIGHT when arrowPos.X < -limit.X => ArrowDirection.LEFT,
            _ => m_direction,
        };
    }

    private Vector3 FindPosition() => ArrowManager.GetUIPosition(m_anchor!, m_position);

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

    /// <summary>Removes the arrow after any click, except a click on the mask.</summary>
    private void OnClicked(SceneObject? touched)
    {
        if (m_maskType == None || touched?.Parent != bg)
            ArrowManager.RemoveArrow();
    }
}
