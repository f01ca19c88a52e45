namespace Movra.Game;

/// <summary>
/// Arranges widgets as a table, but only when code calls one of its methods. Lists use it. For fixed widgets in a
/// template, use a row, column or grid instead, which update by themselves.
/// </summary>
public partial class UIGridEx : Component
{
    // Shared by all layouts to avoid allocations, so one layout must not start another while it runs.
    private static float[] row_heights = new float[10];
    private static float[] col_widths = new float[10];

    /// <summary>Whether a child's size includes all its descendants.</summary>
    public bool isCalcChildrenRealSize { get; set; }

    public Pivot m_align { get; set; } = Pivot.Center;

    public int x_padding { get; set; } = 25;

    public int y_padding { get; set; } = 25;

    /// <summary>The number of widgets in a row. 0 puts all widgets into one row.</summary>
    public int m_columns { get; set; }

    public virtual void Reposition() => ResetPosition();

    /// <summary>Arranges the active children within the object's widget, without changing the widget's size.</summary>
    public void ResetPosition()
    {
        if (Object.GetComponent<Widget>() is { } widget)
            TableLayout(widget, ActiveWidgets(widget), m_columns, x_padding, y_padding, m_align, false,
                isCalcChildrenRealSize);
    }

    /// <summary>Returns the rectangle around a widget and its descendants, relative to the widget's pivot.</summary>
    public static Rect GetChildBounds(Widget widget) => WidgetTree.GetBounds(widget.Object);

    /// <summary>Always returns false, because a layout never has to be repeated.</summary>
    public static bool NeedRedo() => false;

    /// <summary>Returns the widgets on the active direct children of a widget's object, in order.</summary>
    public static List<Widget> ActiveWidgets(Widget parent)
    {
        var widgets = new List<Widget>(parent.Object.ChildCount);
        foreach (var child in parent.Object.Children)
            if (child is { ActiveSelf: true, IsBeingDestroyed: false } && child.GetComponent<Widget>() is { } widget)
                widgets.Add(widget);
        return widgets;
    }

    /// <summary>
    /// Places widgets row by row within a parent. A column is as wide as its widest widget, a row as high as its
    /// highest. Each widget is in the upper left corner of its cell.
    /// </summary>
    /// <param name="columns">The number of widgets in a row. Below 1, all widgets are in one row.</param>
    /// <param name="align">The position of the whole table in the parent.</param>
    /// <param name="adjustParentSize">Whether the parent first gets the size of the table.</param>
    /// <param name="calcChildrenRealSize">Whether the size of a widget includes all its descendants.</param>
    public static void TableLayout(
        Widget parent, IReadOnlyList<Widget> widgets, int columns, int x_padding, int y_padding, Pivot align,
        bool adjustParentSize = false, bool calcChildrenRealSize = false)
    {
        var count = widgets.Count;
        columns = Math.Min(columns < 1 ? count : columns, count);
        if (columns == 0)
        {
            if (adjustParentSize)
                (parent.Width, parent.Height) = (0, 0);
            return;
        }
        var rows = ResetCells(columns, count);
        for (var i = 0; i < count; i++)
        {
            var size = calcChildrenRealSize
                ? GetSizeWithDescendants(widgets[i]) : new Vector2(widgets[i].Width, widgets[i].Height);
            EnlargeCell(i, columns, size * GetScale(widgets[i]));
        }
        var tableSize = TableSize(columns, rows, x_padding, y_padding);
        if (adjustParentSize)
            (parent.Width, parent.Height) = ((int)MathF.Ceiling(tableSize.X), (int)MathF.Ceiling(tableSize.Y));
        var start = GetTopLeft(parent, tableSize, align);
        var cellCorner = start;
        for (var i = 0; i < count; i++)
        {
            var size = new Vector2(widgets[i].Width, widgets[i].Height) * GetScale(widgets[i]);
            MovePivotTo(widgets[i], GetPivotPosition(cellCorner, size, widgets[i].Pivot.GetOffset()));
            MoveToNextCell(ref cellCorner, start.X, i, columns, x_padding, y_padding);
        }
    }

    /// <summary>
    /// Moves a widget's pivot to a point in its parent's space. Adds the widget's temporary offset, for example that of
    /// a pressed button.
    /// </summary>
    internal static void MovePivotTo(Widget widget, Vector2 point) =>
        widget.Transform.LocalPosition = new Vector3(point + widget.Nudge, widget.Transform.LocalPosition.Z);

    /// <summary>
    /// Returns the position of a pivot in a rectangle with the given upper left corner, rounded to whole units.
    /// </summary>
    private static Vector2 GetPivotPosition(Vector2 topLeft, Vector2 size, Vector2 pivot) =>
        new(MathF.Round(topLeft.X + size.X * pivot.X), MathF.Round(topLeft.Y - size.Y * (1 - pivot.Y)));

    private static Vector2 GetScale(Widget widget) => new(widget.Transform.LocalScale.X, widget.Transform.LocalScale.Y);

    private static Vector2 GetSizeWithDescendants(Widget widget)
    {
        var bounds = GetChildBounds(widget);
        return new Vector2((int)bounds.Width, (int)bounds.Height);
    }

    /// <returns>The number of rows.</returns>
    private static int ResetCells(int columns, int count)
    {
        var rows = (columns + count - 1) / columns;
        if (row_heights.Length < rows)
            row_heights = new float[rows];
        if (col_widths.Length < columns)
            col_widths = new float[columns];
        Array.Clear(row_heights, 0, rows);
        Array.Clear(col_widths, 0, columns);
        return rows;
    }

    private static void EnlargeCell(int i, int columns, Vector2 size)
    {
        ref var width = ref col_widths[i % columns];
        ref var height = ref row_heights[i / columns];
        (width, height) = (Math.Max(width, size.X), Math.Max(height, size.Y));
    }

    private static Vector2 TableSize(int columns, int rows, int x_padding, int y_padding)
    {
        var size = new Vector2(x_padding * (columns - 1), y_padding * (rows - 1));
        for (var i = 0; i < columns; i++)
            size.X += col_widths[i];
        for (var i = 0; i < rows; i++)
            size.Y += row_heights[i];
        return size;
    }

    /// <summary>Returns the table's upper left corner in the space of the parent's children.</summary>
    private static Vector2 GetTopLeft(Widget parent, Vector2 tableSize, Pivot align)
    {
        var rect = parent.LocalRect;
        var pivot = align.GetOffset();
        var freeSpace = new Vector2(rect.Width, rect.Height) * GetScale(parent) - tableSize;
        return new Vector2(MathF.Truncate(rect.X + pivot.X * freeSpace.X),
            MathF.Truncate(rect.Top + (pivot.Y - 1) * freeSpace.Y));
    }

    private static void MoveToNextCell(ref Vector2 cellCorner, float startX, int i, int columns, int x_padding,
        int y_padding)
    {
        var column = i % columns;
        cellCorner.X += col_widths[column] + x_padding;
        if (column < columns - 1)
            return;
        cellCorner = new Vector2(startX, cellCorner.Y - row_heights[i / columns] - y_padding);
    }
}
