namespace Movra.Game;

public partial class XList
{
    private const float SlideSeconds = 0.2f;

    /// <summary>Arranges the elements.</summary>
    /// <param name="isDepthRecursive">Whether the drawing depths below the list are renumbered first.</param>
    public virtual void Layout(bool isDepthRecursive) => Layout(isDepthRecursive, isAdjustWidget, children);

    /// <summary>
    /// Arranges all active direct children, including those that the list didn't create. A single child stays where it
    /// is.
    /// </summary>
    public virtual void LayoutByTransfromIndex(bool isDepthRecursive)
    {
        if (parentWidget is { } parent && UIGridEx.ActiveWidgets(parent) is { Count: > 1 } widgets)
            Layout(isDepthRecursive, isAdjustWidget, widgets);
    }

    /// <summary>Scrolls to the first or last element if <see cref="XListBase.autoScrollMode"/> asks for it.</summary>
    public void UpdateScroll()
    {
        if (autoScrollMode != AUTO_SCROLL_MODE.NONE && count > 0
            && Object.GetComponentInParent<ScrollView>() is { } view)
            view.SetSceneObjectOnView(children[autoScrollMode == AUTO_SCROLL_MODE.FIRST ? 0 : ^1].Object,
                instant: true);
    }

    /// <summary>Destroys an element and lets the elements below it slide up.</summary>
    /// <param name="cbMovePre">Called before the elements slide, with the list's "align" and the size "w" and "h" of
    /// the destroyed element.</param>
    /// <param name="cbMoveLater">Called with the same values when the elements have stopped.</param>
    public void RemoveElementBySceneObjectWithTwwenMoveTop(
        SceneObject? obj, UIEventCallback? cbMovePre = null, UIEventCallback? cbMoveLater = null)
    {
        if (obj == null || obj.GetComponent<Widget>() is not { } widget)
            return;
        var (width, height) = (widget.Width, widget.Height);
        var index = children.IndexOf(widget);
        var previous = index > 0 ? children[index - 1] : null;
        DestroyElement(obj);
        UpdateScroll();
        cbMovePre?.Invoke(CreateRemovalData(width, height));
        MoveTweenEffectTop(previous, width, height, cbMoveLater);
    }

    /// <summary>
    /// Arranges the list, and lets the elements after the given one slide up to their new positions. If no element is
    /// given, all elements slide.
    /// </summary>
    public void MoveTweenEffectTop(Widget? startWidget, int width, int height, UIEventCallback? cbMoveLater = null)
    {
        var first = startWidget == null ? 0 : children.IndexOf(startWidget) is var i and >= 0 ? i + 1 : count;
        var moving = children.GetRange(first, count - first);
        Layout(isAdjustDepth);
        if (moving.Count == 0)
        {
            cbMoveLater?.Invoke(CreateRemovalData(width, height));
            return;
        }
        var distance = height * m_scale + (Object.GetComponent<LayoutGroup>()?.Gap ?? y_padding);
        SetSlideOffset(distance);
        Tween.Value(distance, 0, SlideSeconds, SetSlideOffset, Object).RealTime()
            .Then(() => cbMoveLater?.Invoke(CreateRemovalData(width, height)));

        void SetSlideOffset(float offset)
        {
            foreach (var widget in moving)
                if (widget != null)
                    widget.Nudge = new Vector2(0, -offset);
        }
    }

    private JsonTree CreateRemovalData(int width, int height) =>
        JsonTree.Create("align", (int)m_align, "w", width, "h", height);
}
