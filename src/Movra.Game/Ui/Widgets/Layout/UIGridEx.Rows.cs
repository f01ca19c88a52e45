namespace Movra.Game;

public partial class UIGridEx
{
    /// <summary>
    /// Places widgets in one row or column within a parent. The alignment applies both to the whole row in the parent
    /// and to each widget in its cell.
    /// </summary>
    /// <param name="padding">Units between neighbours.</param>
    /// <param name="margin">Units between the parent's edges and the widgets.</param>
    /// <param name="adjustParentSize">Whether the parent first gets the size of the row, without the margin.</param>
    public static void RowLayout(
        Widget parent, IReadOnlyList<Widget> widgets, bool horizontal, int padding, int margin, Pivot align,
        bool adjustParentSize)
    {
        var count = widgets.Count;
        if (count == 0)
            return;
        var columns = horizontal ? count : 1;
        var rows = ResetCells(columns, count);
        for (var i = 0; i < count; i++)
            EnlargeCell(i, columns, new Vector2(widgets[i].Width, widgets[i].Height));
        var tableSize = TableSize(columns, rows, padding, padding);
        if (adjustParentSize)
            (parent.Width, parent.Height) = ((int)MathF.Ceiling(tableSize.X), (int)MathF.Ceiling(tableSize.Y));
        var rect = parent.LocalRect;
        var pivot = align.GetOffset();
        var freeSpace = new Vector2(rect.Width, rect.Height) - tableSize - new Vector2(2 * margin);
        var start = new Vector2(
            MathF.Truncate(rect.X + pivot.X * freeSpace.X + margin),
            MathF.Truncate(rect.Top + (pivot.Y - 1) * freeSpace.Y - margin));
        var cellCorner = start;
        for (var i = 0; i < count; i++)
        {
            var size = new Vector2(widgets[i].Width, widgets[i].Height);
            var freeCellSpace = new Vector2(col_widths[i % columns], row_heights[i / columns]) - size;
            MovePivotTo(widgets[i],
                GetPivotPosition(cellCorner + new Vector2(pivot.X, pivot.Y - 1) * freeCellSpace, size,
                    widgets[i].Pivot.GetOffset()));
            MoveToNextCell(ref cellCorner, start.X, i, columns, padding, padding);
        }
    }
}
