namespace Movra.Game;

public partial class XLayout
{
    private void __Layout()
    {
        var (adaptsSize, enlargesChildren) = (auto_adjust_size, adjust_widget);
        var (minSize, maxSize) = (min_size, max_size);
        var (pivot, fontSize, overflow) = (align, font_size, this.overflow);
        var contentSize = Vector2.Zero;
        m_children.RemoveAll(static child => child == null || child.Object.IsBeingDestroyed);
        foreach (var child in m_children)
        {
            if (child is XLayout layout)
                layout.__Layout();
            else
                WidgetTree.UpdateLayout(child.Object);
            if (child is Label label)
            {
                label.Pivot = pivot;
                if (fontSize > 0)
                    label.FontSize = fontSize;
            }
            if (adaptsSize)
            {
                Resize(child, Vector2.Min(SizeOf(child), maxSize));
                if (child is Label childLabel)
                    SetOverflow(childLabel, overflow, maxSize.X);
                contentSize = AddSize(contentSize, SizeOf(child));
            }
            // Enlarges the child only after its own size has been added to the total, so that the minimum size of small
            // children doesn't enlarge the panel.
            if (enlargesChildren)
                Resize(child, Vector2.Max(SizeOf(child), minSize));
        }
        if (adaptsSize)
            Resize(this, Vector2.Min(maxSize, Vector2.Max(minSize, contentSize)));
        UIGridEx.RowLayout(this, m_children, dir == Direction.Horizontal, padding, margin, pivot, false);
    }

    private Vector2 AddSize(Vector2 sum, Vector2 size) => dir == Direction.Horizontal
        ? new Vector2(sum.X + size.X, Math.Max(sum.Y, size.Y))
        : new Vector2(Math.Max(sum.X, size.X), sum.Y + size.Y);

    private static Vector2 SizeOf(Widget widget) => new(widget.Width, widget.Height);

    /// <summary>
    /// Sets the width and height, but only if they change: setting the size of a label stops it from adapting to its
    /// text.
    /// </summary>
    private static void Resize(Widget widget, Vector2 size)
    {
        if ((int)size.X != widget.Width)
            widget.Width = (int)size.X;
        if ((int)size.Y != widget.Height)
            widget.Height = (int)size.Y;
    }

    private static void SetOverflow(Label label, string overflowName, float maxWidth)
    {
        if (!Enum.TryParse<LabelOverflow>(overflowName, out var overflow))
            return;
        label.Overflow = overflow;
        if (overflow == LabelOverflow.ResizeFreely)
            label.MaxWidth = maxWidth < NoLimit ? (int)maxWidth : 0;
    }
}
