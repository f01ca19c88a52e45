namespace Movra.Game;

/// <summary>
/// An older version of the guide arrow, which stands beside its target instead of on it. While it is visible, any touch
/// calls <see cref="ArrowManager.RemoveArrow"/>.
/// </summary>
[RequiresChild("arrow", typeof(PositionTween))]
[RequiresChild("msgBg/msg", typeof(Label))]
public class ArrowGuide : XSmartBehaviour
{
    private const int SwingDistance = 30, MessageDistance = 140;

    public SceneObject? targetObj { get; private set; }

    public ArrowDirection m_direction { get; private set; }

    /// <summary>The arrow's position in the coordinates of the UI root.</summary>
    public Vector3 arrowPos { get; private set; }

    /// <summary>
    /// Returns the rotation that makes a sprite point in the given direction. Without a rotation, the sprite points
    /// down.
    /// </summary>
    public static Vector3 RotationOf(ArrowDirection direction) =>
        new(0, 0, direction switch { ArrowDirection.TOP => 180, ArrowDirection.LEFT => -90,
            ArrowDirection.RIGHT => 90, _ => 0 });

    public static void Bounce(SceneObject arrow, Vector3 from, Vector3 to, ArrowDirection direction)
    {
        var tween = arrow.Need<PositionTween>();
        tween.From = from;
        tween.To = to;
        arrow.Transform.LocalPosition = from;
        arrow.Transform.LocalEulerAngles = RotationOf(direction);
    }

    public void SetTargetObj(SceneObject? target, ArrowDirection direction, string txt)
    {
        targetObj = target;
        if (target == null)
            return;
        if (target.GetComponent<LayoutBox>() is not { } box)
        {
            Log.Error("ShowAt targetObj no UIWidget " + target.Name);
            return;
        }
        var centre = ArrowManager.GetUIPosition(target, null);
        var towardsArrow = UpdateDirection(direction, centre);
        PlaceArrow(centre + towardsArrow * ((towardsArrow.X == 0 ? box.Height : box.Width) / 2f + SwingDistance),
            towardsArrow, txt);
    }

    /// <param name="pos">A position in the parent's local coordinates.</param>
    public void SetTargetPos(SceneObject parent, Vector3 pos, ArrowDirection direction, string txt)
    {
        targetObj = null;
        var position = ArrowManager.GetUIPosition(parent, pos);
        var towardsArrow = UpdateDirection(direction, position);
        var distance = m_direction switch
        {
            ArrowDirection.TOP => 0,
            ArrowDirection.BUTTOM => -SwingDistance,
            _ => 2 * SwingDistance,
        };
        PlaceArrow(position + towardsArrow * distance, towardsArrow, txt);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        PointerEvents.Current.Pressed += OnPressed;
    }

    protected override void OnDisabled()
    {
        PointerEvents.Current.Pressed -= OnPressed;
        base.OnDisabled();
    }

    private static void OnPressed(SceneObject? touched, bool isPressed) => ArrowManager.RemoveArrow();

    /// <returns>The direction from the target to the arrow.</returns>
    private Vector3 UpdateDirection(ArrowDirection direction, Vector3 position)
    {
        m_direction = direction != ArrowDirection.NONE
            ? direction
            : position.Y >= 0 ? ArrowDirection.TOP : ArrowDirection.BUTTOM;
        return m_direction switch
        {
            ArrowDirection.TOP => -Vector3.UnitY,
            ArrowDirection.LEFT => Vector3.UnitX,
            ArrowDirection.RIGHT => -Vector3.UnitX,
            _ => Vector3.UnitY,
        };
    }

    private void PlaceArrow(Vector3 start, Vector3 towardsArrow, string txt)
    {
        arrowPos = start;
        Bounce(Object.Need("arrow"), start, start - towardsArrow * SwingDistance, m_direction);
        var message = Object.Need("msgBg");
        message.SetActive(txt != "");
        message.Transform.LocalPosition = start + towardsArrow * MessageDistance;
        message.GetWidget<Label>("msg").Text = txt;
    }
}
