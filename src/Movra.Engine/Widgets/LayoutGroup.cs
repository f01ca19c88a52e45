using System.Runtime.InteropServices;

namespace Movra.Engine.Widgets;

/// <summary>
/// Arranges its children, except those that are hidden, being destroyed, or positioned by their own anchors, such as a
/// background. Its own width and height fit the content unless they are set or anchored.
/// </summary>
public abstract class LayoutGroup : Widget
{
    private readonly List<LayoutBox> _arrangedChildren = [];
    private int _gap;
    private int _padding;

    /// <summary>Units between neighbours.</summary>
    public int Gap
    {
        get => _gap;
        set => SetAndInvalidate(ref _gap, value);
    }

    /// <summary>Units between the edges and the children.</summary>
    public int Padding
    {
        get => _padding;
        set => SetAndInvalidate(ref _padding, value);
    }

    /// <summary>Whether the width fits the content. Setting a width turns this off.</summary>
    public bool FitsWidth { get; set; } = true;

    public bool FitsHeight { get; set; } = true;

    private protected bool AdaptsWidth => FitsWidth && !IsWidthConstrained;

    internal override void OfferWidth(int? width) =>
        AssignedWidth = FitsWidth && (Left is null || Right is null) ? width : null;

    private protected bool AdaptsHeight => FitsHeight && !IsHeightConstrained;

    /// <summary>Arranges the children now instead of before the next drawing.</summary>
    public void Reposition()
    {
        InvalidateLayout();
        UpdateLayout();
    }

    /// <summary>Called when a child has been added, removed or resized.</summary>
    internal void OnContentChanged()
    {
        if (!IsUpdatingLayout)
            InvalidateLayout();
    }

    protected internal override void OnChildrenChanged()
    {
        base.OnChildrenChanged();
        OnContentChanged();
    }

    private protected override void OnSizeSet(bool isWidth)
    {
        if (isWidth)
            FitsWidth = false;
        else
            FitsHeight = false;
    }

    /// <summary>
    /// Returns the visible children to arrange, in order. Children that are positioned by their own anchors are left
    /// out.
    /// </summary>
    private protected ReadOnlySpan<LayoutBox> FindChildren()
    {
        _arrangedChildren.Clear();
        foreach (var child in Object.ChildSpan)
            if (child is { ActiveSelf: true, IsBeingDestroyed: false } && child.Transform.LocalScale.X != 0
                && child.GetComponent<LayoutBox>() is { } box && !IsOutOfFlow(box))
                _arrangedChildren.Add(box);
        return CollectionsMarshal.AsSpan(_arrangedChildren);
    }

    /// <summary>
    /// Whether a child is positioned by its own anchors, such as a background that covers the whole row.
    /// </summary>
    internal abstract bool IsOutOfFlow(LayoutBox child);

    private protected void SetAndInvalidate<T>(ref T field, T value)
    {
        if (SetIfChanged(ref field, value))
            InvalidateLayout();
    }
}
