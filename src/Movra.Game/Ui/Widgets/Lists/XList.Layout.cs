namespace Movra.Game;

public partial class XList
{
    private const float SlideSeconds = 0.2f;

    /// <summary>Lays the elements out.</summary>
    /// <param name="isDepthRecursive">Numbers the depths below the list anew first.</param>
    public virtual void Layout(bool isDepthRecursive) => Layout(isDepthRecursive, isAdjustWidget, children);

    /// <summary>Lays out what is active among the direct children, whoever made it.</summary>
    public virtual void LayoutByTransfromIndex(bool isDepthRecursive)
    {
        if (parentWidget is { } parent && UIGridEx.ActiveWidgets(parent) is { Count: > 1 } widgets)
            Layout(isDepthRecursive, isAdjustWidget, widgets);
    }

    /// <summary>Brings the first or last element into view, if the list is to do so.</summary>
    public void UpdateScroll()
    {
        if (autoScrollMode != AUTO_SCROLL_MODE.NONE && count > 0
            && Object.GetComponentInParent<ScrollView>() is { } view)
            view.SetSceneObjectOnView(children[autoScrollMode == AUTO_SCROLL_MODE.FIRST ? 0 : ^1].Object,
                instant: true);
    }

    /// <summary>Destroys an element and lets those below it slide up.</summary>
    /// <param name="cbMovePre">Called before they slide, with the list's "align" and the element's size "w" and
    /// "h".</param>
    /// <param name="cbMoveLater">Called with the same once they have arrived.</param>
    public void RemoveElementBySceneObjectWithTwwenMoveTop(
        SceneObject? go, UIEventCallback? cbMovePre = null, UIEventCallback? cbMoveLater = null)
    {
        if (go == null || go.GetComponent<Widget>() is not { } widget)
            return;
        var (w, h) = (widget.Width, widget.Height);
        var index = children.IndexOf(widget);
        var previous = index > 0 ? children[index - 1] : null;
        Remove(go);
        UpdateScroll();
        cbMovePre?.Invoke(Removed(w, h));
        MoveTweenEffectTop(previous, w, h, cbMoveLater);
    }

    /// <summary>Lays the list out and shows the elements after one, or all, sliding up to their new places.</summary>
    public void MoveTweenEffectTop(Widget? startWidget, int w, int h, UIEventCallback? cbMoveLater = null)
    {
        var first = startWidget == null ? 0 : children.IndexOf(startWidget) is var i and >= 0 ? i + 1 : count;
        var moving = children.GetRange(first, count - first);
        Layout(isAdjustDepth);
        if (moving.Count == 0)
        {
            cbMoveLater?.Invoke(Removed(w, h));
            return;
        }
        var way = h * m_scale + (Object.GetComponent<LayoutGroup>()?.Gap ?? y_padding);
        Slide(way);
        Tween.Value(way, 0, SlideSeconds, Slide, Object).RealTime().Then(() => cbMoveLater?.Invoke(Removed(w, h)));

        void Slide(float below)
        {
            foreach (var widget in moving)
                if (widget != null)
                    widget.Nudge = new Vector2(0, -below);
        }
    }

    private JsonTree Removed(int w, int h) => JsonTree.Create("align", (int)m_align, "w", w, "h", h);
}
