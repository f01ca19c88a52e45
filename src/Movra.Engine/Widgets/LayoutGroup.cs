using System.Runtime.InteropServices;

namespace Movra.Engine.Widgets;

/// <summary>
/// Places its children by itself; hidden and dying ones take no room. A side that has neither a size nor ties takes
/// that of the content. A child that is tied in the direction of the arrangement stands apart from it, like a
/// background.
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

    /// <summary>The width is that of the content. Setting a width ends that.</summary>
    public bool FitWidth { get; set; } = true;

    public bool FitHeight { get; set; } = true;

    private protected bool FreeWidth => FitWidth && !IsWidthConstrained;

    internal override void OfferWidth(int? width) =>
        AssignedWidth = FitWidth && (Left is null || Right is null) ? width : null;

    private protected bool FreeHeight => FitHeight && !IsHeightConstrained;

    /// <summary>Places the children at once; otherwise that happens before the next drawing.</summary>
    public void Reposition()
    {
        InvalidateLayout();
        UpdateLayout();
    }

    /// <summary>A child came, went or has another size.</summary>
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

    private protected override void OnSizeGiven(bool width)
    {
        if (width)
            FitWidth = false;
        else
            FitHeight = false;
    }

    /// <summary>The visible children that have a rectangle, in order, but for those that ties keep out.</summary>
    private protected ReadOnlySpan<LayoutBox> FindChildren()
    {
        _placed.Clear();
        foreach (var child in Object.ChildList)
            if (child is { ActiveSelf: true, IsDying: false } && child.Transform.LocalScale.X != 0
                && child.GetComponent<LayoutBox>() is { } box && !IsOutOfFlow(box))
                _placed.Add(box);
        return CollectionsMarshal.AsSpan(_placed);
    }

    /// <summary>Whether a child's own ties place it, like a background that covers the whole row.</summary>
    internal abstract bool IsOutOfFlow(LayoutBox child);

    private protected void Change<T>(ref T field, T value)
    {
        if (Replace(ref field, value))
            InvalidateLayout();
    }
}
