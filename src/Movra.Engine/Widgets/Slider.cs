using System.Numerics;
using Movra.Engine.Templates;

namespace Movra.Engine.Widgets;

/// <summary>
/// A bar whose value can be dragged, by its thumb or anywhere along it. A drag across it is for the scroll view that it
/// lies in.
/// </summary>
[TemplateKind("slider", typeof(Sprite), typeof(TouchArea))]
public class Slider : ProgressBar, IPressReceiver, IDragReceiver
{
    private SceneObject? _thumb;
    private bool _isPressed;

    /// <summary>The handle; null for the child "thumb".</summary>
    public SceneObject? Thumb
    {
        get => _thumb != null ? _thumb : _thumb = Object?.Find("thumb");
        set => _thumb = value;
    }

    /// <summary>The number of values that it can take; 0 for any.</summary>
    public int Steps { get; set; }

    /// <summary>Runs when the player lets go.</summary>
    [NotInTemplate]
    public Action? Released { get; set; }

    /// <summary>A press may then be the beginning of a drag that scrolls.</summary>
    private bool IsInCrossingView =>
        Object.GetComponentInParent<ScrollView>() is { } view && (IsUpright ? view.Horizontal : view.Vertical);

    void IPressReceiver.OnPress(bool pressed)
    {
        if ((pressed || _isPressed) && pressed != IsInCrossingView)
            Follow();
        if (!pressed && _isPressed)
            Released?.Invoke();
        _isPressed = pressed;
    }

    bool IDragReceiver.OnDragStarted()
    {
        var way = PointerEvents.Current.Touch.TotalDelta;
        var isAcross = IsUpright != MathF.Abs(way.Y) > MathF.Abs(way.X);
        if (!isAcross || !IsInCrossingView)
            return true;
        _isPressed = false;
        return false;
    }

    void IDragReceiver.OnDragged(Vector2 pixels) => Follow();

    void IDragReceiver.OnDragEnded()
    {
        // The release that follows isn't another one.
        _isPressed = false;
        Released?.Invoke();
    }

    private protected override float Round(float value) =>
        Steps > 1 ? MathF.Round(value * (Steps - 1)) / (Steps - 1) : value;

    private protected override void Show()
    {
        base.Show();
        if (Thumb is not { } thumb || Object.GetComponent<LayoutBox>() is not { } box)
            return;
        var (rect, at) = (box.LocalRect, thumb.Transform.LocalPosition);
        thumb.Transform.LocalPosition = IsUpright
            ? at with { Y = rect.Y + Inset + Length * Value }
            : at with { X = rect.X + Inset + Length * Value };
    }

    private void Follow()
    {
        if (Length <= 0 || !PointerEvents.Current.TryProject(Object, out var point))
            return;
        var rect = Object.GetComponent<LayoutBox>()!.LocalRect;
        Value = ((IsUpright ? point.Y - rect.Y : point.X - rect.X) - Inset) / Length;
    }
}
