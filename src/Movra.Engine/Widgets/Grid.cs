using Movra.Engine.Templates;

namespace Movra.Engine.Widgets;

/// <summary>Arranges its children in cells of equal size, row by row from the upper left.</summary>
[TemplateKind("grid")]
public sealed class Grid : LayoutGroup
{
    private int _columns;
    private int _cellWidth;
    private int _cellHeight;
    private int? _rowGap;

    /// <summary>
    /// The number of columns; 0 for as many as fit the width, or for a single row if the grid has no fixed width.
    /// </summary>
    public int Columns
    {
        get => _columns;
        set => SetAndInvalidate(ref _columns, value);
    }

    /// <summary>The width of a cell in units; 0 for the width of the widest child.</summary>
    public int CellWidth
    {
        get => _cellWidth;
        set => SetAndInvalidate(ref _cellWidth, value);
    }

    public int CellHeight
    {
        get => _cellHeight;
        set => SetAndInvalidate(ref _cellHeight, value);
    }

    /// <summary>Units between rows; null for the same gap as between columns.</summary>
    public int? RowGap
    {
        get => _rowGap;
        set => SetAndInvalidate(ref _rowGap, value);
    }

    internal override bool IsOutOfFlow(LayoutBox child) => child.HasHorizontalAnchor || child.HasVerticalAnchor;

    private protected override void Arrange()
    {
        base.Arrange();
        var children = FindChildren();
        var (width, height) = (_cellWidth, _cellHeight);
        foreach (var child in children)
        {
            child.UpdateWithParents();
            if (_cellWidth == 0)
                width = Math.Max(width, (int)MathF.Ceiling(child.RawWidth * child.Transform.LocalScale.X));
            if (_cellHeight == 0)
                height = Math.Max(height, (int)MathF.Ceiling(child.RawHeight * child.Transform.LocalScale.Y));
        }
        var columns = _columns > 0 ? _columns
            : AdaptsWidth ? Math.Max(1, children.Length)
            : Math.Max(1, (RawWidth - 2 * Padding + Gap) / Math.Max(1, width + Gap));
        var rowGap = _rowGap ?? Gap;
        var usedColumns = Math.Min(columns, children.Length);
        var rows = (children.Length + columns - 1) / columns;
        if (Resize(
            AdaptsWidth ? usedColumns * (width + Gap) - (usedColumns > 0 ? Gap : 0) + 2 * Padding : RawWidth,
            AdaptsHeight ? rows * (height + rowGap) - (rows > 0 ? rowGap : 0) + 2 * Padding : RawHeight))
            base.Arrange();
        var rect = LocalRect;
        for (var i = 0; i < children.Length; i++)
        {
            var child = children[i];
            var left = rect.X + Padding + i % columns * (width + Gap);
            var top = rect.Top - Padding - i / columns * (height + rowGap);
            var pivot = child.PivotOffset;
            var (childWidth, childHeight) =
                (child.RawWidth * child.Transform.LocalScale.X, child.RawHeight * child.Transform.LocalScale.Y);
            child.LayoutPosition = new(
                left + MathF.Round((width - childWidth) / 2) + pivot.X * childWidth,
                top - MathF.Round((height + childHeight) / 2) + pivot.Y * childHeight);
        }
    }
}
