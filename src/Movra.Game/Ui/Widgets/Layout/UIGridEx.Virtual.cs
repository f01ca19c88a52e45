using System.Runtime.InteropServices;

namespace Movra.Game;

public partial class UIGridEx
{
    /// <summary>
    /// Calculates the positions of list entries that all have the size of one template. The entries don't need objects
    /// yet. The z coordinates don't change.
    /// </summary>
    /// <param name="adjustParentSize">Whether the parent's height, or its width in a horizontal list, is first set to
    /// that of the table.</param>
    public static void TableLayout(
        Widget parent, List<XScrollList.VirtualElement> virtualElements, SceneObject element, int count, int columns,
        float scale, int x_padding, int y_padding, Pivot align, bool adjustParentSize, XListBase.DIR dir)
    {
        if (count == 0)
        {
            if (adjustParentSize)
                (parent.Width, parent.Height) = dir == XListBase.DIR.Vertical ? (parent.Width, 0) : (0, parent.Height);
            return;
        }
        var template = element.Need<Widget>();
        columns = columns < 1 || count < columns ? count : columns;
        var rows = (columns + count - 1) / columns;
        var cellSize = new Vector2(template.Width, template.Height) * scale;
        var step = cellSize + new Vector2(x_padding, y_padding);
        var tableSize = new Vector2(columns, rows) * step - new Vector2(x_padding, y_padding);
        if (adjustParentSize && dir == XListBase.DIR.Vertical)
            parent.Height = (int)MathF.Ceiling(tableSize.Y);
        else if (adjustParentSize)
            parent.Width = (int)MathF.Ceiling(tableSize.X);
        var start = GetTopLeft(parent, tableSize, align);
        var pivot = template.Pivot.GetOffset();
        var entries = CollectionsMarshal.AsSpan(virtualElements)[..count];
        for (var i = 0; i < count; i++)
        {
            var point = GetPivotPosition(start + new Vector2(i % columns, -(i / columns)) * step, cellSize, pivot);
            entries[i].localPosition = new Vector3(point, entries[i].localPosition.Z);
        }
    }
}
