using System.Numerics;

namespace Movra.Engine.Widgets;

/// <summary>
/// Arranges its children one after another. Children with a <see cref="LayoutBox.Grow"/> value share the remaining
/// space.
/// </summary>
public abstract class StackLayout : LayoutGroup
{
    private StackAlign _align;
    private StackAlign _pack;

    private protected StackLayout(StackAlign align) => _align = align;

    /// <summary>
    /// How a row aligns its children vertically, or a column horizontally. Children that are anchored in that direction
    /// ignore it.
    /// </summary>
    public StackAlign Align
    {
        get => _align;
        set => SetAndInvalidate(ref _align, value);
    }

    /// <summary>How a row aligns its children horizontally, or a column vertically.</summary>
    public StackAlign Pack
    {
        get => _pack;
        set => SetAndInvalidate(ref _pack, value);
    }

    /// <summary>The minimum height of a stack whose height fits its children.</summary>
    public int MinHeight { get; set => SetAndInvalidate(ref field, value); }

    /// <summary>
    /// The step by which the height grows beyond <see cref="MinHeight"/>, for example the row height of a background
    /// that must not end in the middle of a row.
    /// </summary>
    public int HeightStep { get; set => SetAndInvalidate(ref field, Math.Max(1, value)); } = 1;

    /// <summary>The maximum size that a growing child gets, in units; 0 for no limit.</summary>
    public int MaxShare { get; set => SetAndInvalidate(ref field, value); }

    private protected abstract bool IsRow { get; }

    internal override bool IsOutOfFlow(LayoutBox child) => IsRow ? child.HasHorizontalAnchor : child.HasVerticalAnchor;

    private protected override void Arrange()
    {
        base.Arrange();
        var children = FindChildren();
        var (mainSize, crossSize, totalWeight) = Measure(children);
        FitSize(mainSize, crossSize);
        DistributeSpace(children, mainSize, totalWeight);
        // Measures again, because the height of a growing child can depend on the width that it has just been given.
        if (IsRow && totalWeight > 0)
            FitSize(mainSize, Measure(children).CrossSize);
        PlaceChildren(children);
    }

    private (float MainSize, float CrossSize, int TotalWeight) Measure(ReadOnlySpan<LayoutBox> children)
    {
        var mainSize = Math.Max(0, children.Length - 1) * Gap;
        var (crossSize, totalWeight) = (0f, 0);
        foreach (var child in children)
        {
            // A column with a known width offers it to texts and stacks, whose height depends on it. Growing children
            // of a row keep the width of the last layout for now: resetting it would invalidate everything inside them
            // and cause another layout.
            if (child.Grow <= 0 || !IsRow)
                child.OfferWidth(!IsRow && !AdaptsWidth ? InnerWidth : null);
            if (child.Grow <= 0 || IsRow)
                child.AssignedHeight = null;
            child.UpdateWithParents();
            var size = SizeOf(child);
            totalWeight += child.Grow;
            mainSize += child.Grow > 0 ? 0 : (int)MathF.Round(IsRow ? size.X : size.Y);
            if (IsRow ? !child.IsHeightConstrained : !child.IsWidthConstrained)
                crossSize = Math.Max(crossSize, IsRow ? size.Y : size.X);
        }
        return (mainSize, crossSize, totalWeight);
    }

    private void FitSize(float mainSize, float crossSize)
    {
        var (width, height) = IsRow ? (mainSize, crossSize) : (crossSize, mainSize);
        var (oldWidth, oldHeight) = (RawWidth, RawHeight);
        var fitWidth = AdaptsWidth ? (int)MathF.Ceiling(width) + 2 * Padding : oldWidth;
        var steps = (int)MathF.Ceiling(Math.Max(0, height + 2 * Padding - MinHeight) / HeightStep);
        var fitHeight = AdaptsHeight ? MinHeight + steps * HeightStep : oldHeight;
        if (Resize(fitWidth, fitHeight))
            base.Arrange();
    }

    private void DistributeSpace(ReadOnlySpan<LayoutBox> children, float taken, int totalWeight)
    {
        if (totalWeight == 0)
            return;
        var space = Math.Max(0, (IsRow ? InnerWidth : InnerHeight) - taken);
        foreach (var child in children)
        {
            if (child.Grow <= 0)
                continue;
            // Gives the last growing child the units that are left by rounding.
            var childSize = totalWeight == child.Grow ? space : MathF.Floor(space * child.Grow / totalWeight);
            childSize = MaxShare > 0 ? Math.Min(childSize, MaxShare) : childSize;
            space -= childSize;
            totalWeight -= child.Grow;
            if (IsRow)
                child.AssignedWidth = (int)childSize;
            else
                child.AssignedHeight = (int)childSize;
        }
    }

    private void PlaceChildren(ReadOnlySpan<LayoutBox> children)
    {
        var inner = LocalRect;
        inner = new Rect(inner.X + Padding, inner.Y + Padding, InnerWidth, InnerHeight);
        var taken = Math.Max(0, children.Length - 1) * (float)Gap;
        foreach (var child in children)
        {
            child.UpdateWithParents();
            taken += IsRow ? SizeOf(child).X : SizeOf(child).Y;
        }
        var unused = (IsRow ? inner.Width : inner.Height) - taken;
        var gap = Gap + (Pack == StackAlign.Spread && children.Length > 1 ? unused / (children.Length - 1) : 0);
        var offset = Pack switch { StackAlign.Center => MathF.Round(unused / 2), StackAlign.End => unused, _ => 0 };
        foreach (var child in children)
        {
            var size = SizeOf(child);
            var position = child.LayoutPosition;
            var pivot = child.PivotOffset;
            if (IsRow)
            {
                position.X = inner.X + MathF.Round(offset) + pivot.X * size.X;
                if (!child.HasVerticalAnchor)
                    position.Y =
                        inner.Top - MathF.Round(AlignmentOffset(inner.Height - size.Y)) - size.Y + pivot.Y * size.Y;
                offset += size.X + gap;
            }
            else
            {
                position.Y = inner.Top - MathF.Round(offset) - size.Y + pivot.Y * size.Y;
                if (!child.HasHorizontalAnchor)
                    position.X = inner.X + MathF.Round(AlignmentOffset(inner.Width - size.X)) + pivot.X * size.X;
                offset += size.Y + gap;
            }
            child.LayoutPosition = position;
        }
    }

    private float AlignmentOffset(float space) =>
        Align switch { StackAlign.Center => space / 2, StackAlign.End => space, _ => 0 };

    private int InnerWidth => Math.Max(0, RawWidth - 2 * Padding);

    private int InnerHeight => Math.Max(0, RawHeight - 2 * Padding);

    private static Vector2 SizeOf(LayoutBox child) =>
        new(child.RawWidth * child.Transform.LocalScale.X, child.RawHeight * child.Transform.LocalScale.Y);
}
