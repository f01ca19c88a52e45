using System.Numerics;

namespace Movra.Engine.Widgets;

/// <summary>Operations on an object together with all its descendants.</summary>
public static class WidgetTree
{
    /// <summary>Adds a child object with a widget, in front of the parent's other widgets.</summary>
    public static T AddWidget<T>(SceneObject parent, string name = "") where T : Widget, new()
    {
        var depth = GetNextDepth(parent);
        var widget = new SceneObject(name.Length > 0 ? name : typeof(T).Name, parent).AddComponent<T>();
        widget.Depth = depth;
        return widget;
    }

    /// <summary>
    /// Returns the lowest depth in front of all widgets on an object and its descendants. Widgets inside other panels
    /// don't count.
    /// </summary>
    public static int GetNextDepth(SceneObject o)
    {
        var highest = o.GetComponent<Widget>() is { } widget ? widget.Depth : -1;
        Visit(o);
        return highest + 1;

        void Visit(SceneObject current)
        {
            foreach (var child in current.ChildSpan)
            {
                if (child.IsBeingDestroyed || child.GetComponent<Panel>() is not null)
                    continue;
                if (child.GetComponent<Widget>() is { } w)
                    highest = Math.Max(highest, w.Depth);
                Visit(child);
            }
        }
    }

    /// <summary>
    /// Adds a number to the depth of all panels on an object and its descendants or, if there are none, of all widgets.
    /// </summary>
    public static void AddDepth(SceneObject o, int steps)
    {
        var panels = o.GetComponentsInChildren<Panel>();
        foreach (var panel in panels)
            panel.Depth += steps;
        if (panels.Count > 0)
            return;
        foreach (var widget in o.GetComponentsInChildren<Widget>())
            widget.Depth += steps;
    }

    /// <summary>Gives an object a panel of its own, in front of all other panels of its screen.</summary>
    public static void BringToFront(SceneObject o)
    {
        var screen = o;
        while (screen.Parent is { } parent && parent.GetComponent<UIRoot>() is null)
            screen = parent;
        var ownPanel = o.GetOrAddComponent<Panel>();
        var highest = 0;
        foreach (var panel in screen.GetComponentsInChildren<Panel>())
            if (!ReferenceEquals(panel, ownPanel))
                highest = Math.Max(highest, panel.Depth);
        ownPanel.Depth = highest + 1;
    }

    /// <summary>
    /// Draws all widgets on an object and its descendants in shades of grey, or in colour again. They still receive
    /// clicks.
    /// </summary>
    public static void SetGrey(SceneObject o, bool grey)
    {
        if (o.GetComponent<Widget>() is { } widget)
            widget.Grey = grey;
        foreach (var child in o.ChildSpan)
            SetGrey(child, grey);
    }

    /// <summary>Updates the layout of an object and its descendants now.</summary>
    public static void UpdateLayout(SceneObject o)
    {
        if (!WidgetLayout.NeedsUpdate)
            return;
        o.GetComponent<LayoutBox>()?.UpdateLayout();
        foreach (var child in o.ChildSpan)
            UpdateLayout(child);
    }

    /// <summary>
    /// Returns the rectangle around all visible widgets on an object and its descendants, in the space of this or
    /// another object.
    /// </summary>
    public static Rect GetBounds(SceneObject o, SceneObject? space = null)
    {
        var toSpace = (space != null ? space : o).Transform.WorldToLocal;
        var low = new Vector2(float.MaxValue);
        var high = new Vector2(float.MinValue);
        Span<Vector3> corners = stackalloc Vector3[4];
        Visit(o, corners);
        return low.X > high.X ? default : Rect.FromEdges(low.X, low.Y, high.X, high.Y);

        void Visit(SceneObject current, Span<Vector3> corners)
        {
            if (current.IsBeingDestroyed)
                return;
            if (current.GetComponent<Widget>() is { Enabled: true } widget)
            {
                widget.GetWorldCorners(corners);
                foreach (var corner in corners)
                {
                    var point = Vector3.Transform(corner, toSpace);
                    low = Vector2.Min(low, new Vector2(point.X, point.Y));
                    high = Vector2.Max(high, new Vector2(point.X, point.Y));
                }
            }
            foreach (var child in current.ChildSpan)
                if (child.ActiveSelf)
                    Visit(child, corners);
        }
    }

    /// <summary>
    /// Calls the <see cref="CallableAttribute">callable</see> method with this name on the object or its nearest parent
    /// that has it. Returns false if none has it.
    /// </summary>
    public static bool CallUpwards(SceneObject from, string method, object? argument = null)
    {
        for (var o = from; o is not null; o = o.Parent)
            for (var i = 0; i < o.Components.Count; i++)
                if (o.Components[i].TryCall(method, argument))
                    return true;
        Log.Warning($"nothing at or above {from.Path} has a callable method {method}");
        return false;
    }
}
