using System.Numerics;
using Movra.Engine.Templates;

namespace Movra.Engine.Widgets;

/// <summary>
/// A bar whose value the player changes by pressing or dragging anywhere on it. Drags at right angles to the bar scroll
/// the scroll view that contains it, if that view scrolls in this direction.
/// </summary>
[TemplateKind("slider", typeof(Sprite), typeof(TouchArea))]
public class Slider : ProgressBar, IPressReceiver, IDragReceiver
{
    private SceneObject? _thumb;
    private bool _isPressed;

    /// <summary>The object that marks the current value on the bar; null for the child "thumb".</summary>
    public SceneObject? Thumb
    {
        get => _thumb != null ? _thumb : _thumb = Object?.Find("thumb");
        set => _thumb = value;
    }

    /// <summary>The number of different values that the slider can have; 0 allows any value.</summary>
    public int Steps { get; set; }

    /// <summary>Called when the player releases the slider.</summary>
    [NotInTemplate]
    public Action? Released { get; set; }

    /// <summary>
    /// Whether the slider lies in a scroll view that scrolls at right angles to it. A press on the slider may then
    /// begin a scroll instead.
    /// </summary>
    private bool IsInCrossingView =>
        Object.GetComponentInParent<ScrollView>() is { } view && (IsVertical ? view.Horizontal : view.Vertical);

    void IPressReceiver.OnPress(bool pressed)
    {
        if ((pressed || _isPressed) && pressed != IsInCrossingView)
            SetValueFromPointer();
        if (!pressed && _isPressed)
            Released?.Invoke();
        _isPressed = pressed;
    }

    bool IDragReceiver.OnDragStarted()
    {
        var delta = PointerEvents.Current.Pointer.TotalDelta;
        var isAcross = IsVertical != MathF.Abs(delta.Y) > MathF.Abs(delta.X);
        if (!isAcross || !IsInCrossingView)
            return true;
        _isPressed = false;
        return false;
    }

    void IDragReceiver.OnDragged(Vector2 pixels) => SetValueFromPointer();

    void IDragReceiver.OnDragEnded()
    {
        // Keeps the release, which is handled next, from being reported a second time.
        _isPressed = false;
        Released?.Invoke();
    }

    private protected override float Round(float value) =>
        Steps > 1 ? MathF.Round(value * (Steps - 1)) / (Steps - 1) : value;

    private protected override void UpdateBar()
    {
        base.UpdateBar();
        if (Thumb is not { } thumb || Object.GetComponent<LayoutBox>() is not { } box)
            return;
        var (rect, position) = (box.LocalRect, thumb.Transform.LocalPosition);
        thumb.Transform.LocalPosition = IsVertical
            ? position with { Y = rect.Y + Inset + MaxLength * Value }
            : position with { X = rect.X + Inset + MaxLength * Value };
    }

    private void SetValueFromPointer()
    {
        if (MaxLength <= 0 || !PointerEvents.Current.TryProject(Object, out var point))
            return;
        var rect = Object.GetComponent<LayoutBox>()!.LocalRect;
        Value = ((IsVertical ? point.Y - rect.Y : point.X - rect.X) - Inset) / MaxLength;
    }
}
