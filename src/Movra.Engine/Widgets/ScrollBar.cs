using System.Numerics;
using Movra.Engine.Templates;

namespace Movra.Engine.Widgets;

/// <summary>
/// Shows the visible part of a scroll view's content by the size and position of a thumb, which can be dragged.
/// </summary>
[TemplateKind("scrollbar", typeof(Sprite), typeof(TouchArea))]
public sealed class ScrollBar : Component, IDragReceiver
{
    private const int MinThumbLength = 40;

    private ScrollView? _view;
    private bool _isHorizontal;
    private Widget? _thumb;

    /// <summary>The part that moves; null for the child "thumb".</summary>
    public Widget? Thumb
    {
        get =>
            _thumb != null ? _thumb : _thumb = Object?.Find("thumb") is { } child ? child.GetComponent<Widget>() : null;
        set => _thumb = value;
    }

    [NotInTemplate]
    public Action? DragFinished { get; set; }

    internal void Attach(ScrollView view, bool horizontal) => (_view, _isHorizontal) = (view, horizontal);

    internal void Refresh()
    {
        if (_view == null || Thumb is not { } thumb || Object.GetComponent<Widget>() is not { } track)
            return;
        var (content, visible, rect) = (_view.ContentBounds, _view.Panel.LocalRect, track.LocalRect);
        var (visibleLength, contentLength, trackLength) = _isHorizontal
            ? (visible.Width, content.Width, rect.Width)
            : (visible.Height, content.Height, rect.Height);
        var isNeeded = contentLength > visibleLength + 0.5f;
        thumb.Object.SetActive(isNeeded);
        track.Enabled = isNeeded;
        if (!isNeeded)
            return;
        var thumbLength = Math.Max(MinThumbLength, trackLength * visibleLength / contentLength);
        var offset =
            Math.Clamp((_isHorizontal
                ? visible.X - content.X : content.Top - visible.Top) / (contentLength - visibleLength), 0, 1)
            * (trackLength - thumbLength);
        if (_isHorizontal)
            thumb.SetRect(rect.X + offset, rect.Y, thumbLength, rect.Height);
        else
            thumb.SetRect(rect.X, rect.Top - offset - thumbLength, rect.Width, thumbLength);
    }

    bool IDragReceiver.OnDragStarted() => _view != null;

    void IDragReceiver.OnDragged(Vector2 pixels)
    {
        if (_view == null || Object.GetComponent<LayoutBox>() is not { } track
            || !PointerEvents.Current.TryProject(Object, out var point))
            return;
        var rect = track.LocalRect;
        var fraction = _isHorizontal ? (point.X - rect.X) / rect.Width : (rect.Top - point.Y) / rect.Height;
        _view.ScrollTo(_isHorizontal ? fraction : 0, _isHorizontal ? 0 : fraction, instant: true);
    }

    void IDragReceiver.OnDragEnded() => DragFinished?.Invoke();
}
