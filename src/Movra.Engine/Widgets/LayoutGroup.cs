using System.Runtime.InteropServices;

namespace Movra.Engine.Widgets;

/// <summary>
/// Arranges its children, except those that are hidden or being destroyed. Its own width and height fit the content
/// unless they are set or anchored. A child that is anchored in the direction of the arrangement, such as a background,
/// isn't arranged.
/// </summary>
public abstract class LayoutGroup : Widget
{
    private readonly List<LayoutBox> _placed = [];
    private int _gap;
    private int _padding;

    /// <summary>Units between neighbours.</summary>
    public int Gap
    {
        get => _gap;
        set => Change(ref _gap, value);
    }

    /// <summary>Units between the edges and the children.</summary>
    public int Padding
    {
        get => _padding;
        set => Change(ref _padding, value);
    }

    /// <summary>Whether the width fits the content. Setting a width turns this off.</summary>
    public bool FitWidth { get; set; } = true;

    public bool FitHeight { get; set; } = true;

    private protected bool IsWidthFree => FitWidth && !IsWidthConstrained;

    internal override void OfferWidth(int? width) =>
        AssignedWidth = FitWidth && (Left is null || Right is null) ? width : null;

    private protected bool IsHeightFree => FitHeight && !IsHeightConstrained;

    /// <summary>Arranges the children now instead of before the next drawing.</summary>
    public void Reposition()
    {
        InvalidateLayout();
        UpdateLayout();
    }

    /// <summary>Called when a child has been added, removed or resized.</summary>
    internal void ContentChanged()
    {
        if (!IsUpdatingLayout)
            InvalidateLayout();
    }

    protected internal override void OnChildrenChanged()
    {
        base.OnChildrenChanged();
        ContentChanged();
    }

    private protected override void OnSizeSet(bool isWidth)
    {
        if (isWidth)
            FitWidth = false;
        else
            FitHeight = false;
    }

    /// <summary>
    /// Returns the visible children to arrange, in order. Children that are placed by their own anchors are left out.
    /// </summary>
    private protected ReadOnlySpan<LayoutBox> FindChildren()
    {
        _placed.Clear();
        foreach (var child in Object.ChildList)
            if (child is { ActiveSelf: true, IsDying: false } && child.Transform.LocalScale.X != 0
                && child.GetComponent<LayoutBox>() is { } box && !IsOutOfFlow(box))
                _placed.Add(box);
        return CollectionsMarshal.AsSpan(_placed);
    }

    /// <summary>Whether a child is placed by its own anchors, such as a background that covers the whole row.</summary>
    internal abstract bool IsOutOfFlow(LayoutBox child);

    private protected void Change<T>(ref T field, T value)
    {
        if (SetIfChanged(ref field, value))
            InvalidateLayout();
    }
}
