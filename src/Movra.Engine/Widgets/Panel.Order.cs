/*
 * Gathers the widgets and touch areas that belong to a panel, and compares panels for their
 * drawing order. Changes only set a flag; the next read of a list, or the next Refresh, walks the
 * object tree, stops at nested panels and sorts by depth. Comparing uses the depth and path stored
 * by RecordTreePosition, which therefore has to run for both panels before they are sorted.
 */
using System.Runtime.InteropServices;

namespace Movra.Engine.Widgets;

public sealed partial class Panel
{
    internal static readonly Comparison<Panel> ByDrawingOrder = Compare;

    private readonly List<Widget> _widgets = [];
    private readonly List<TouchArea> _touchAreas = [];
    private readonly List<long> _keys = [];
    private readonly List<int> _treePath = [];
    private bool _orderChanged = true;
    private int _effectiveDepth;

    /// <summary>The widgets that the panel draws, from back to front.</summary>
    public IReadOnlyList<Widget> Widgets
    {
        get
        {
            CollectWidgets();
            return _widgets;
        }
    }

    /// <summary>The panel's touch areas, from back to front.</summary>
    internal List<TouchArea> TouchAreas
    {
        get
        {
            CollectWidgets();
            return _touchAreas;
        }
    }

    internal void MarkOrderChanged() => _orderChanged = true;

    /// <summary>Records the panel's position in the object tree, which is needed to sort the panels.</summary>
    internal void RecordTreePosition()
    {
        _treePath.Clear();
        _effectiveDepth = _depth;
        for (var o = Object; o is not null; o = o.Parent)
        {
            _treePath.Add(o.SiblingIndex);
            // Takes the highest depth among the panel and those that contain it. A panel of depth
            // 1 inside one of depth 5 counts as 5, so it can't sort behind its container.
            if (o.GetComponent<Panel>() is { } ancestor)
                _effectiveDepth = Math.Max(_effectiveDepth, ancestor._depth);
        }
        _treePath.Reverse();
    }

    private static int Compare(Panel a, Panel b)
    {
        if (a._effectiveDepth != b._effectiveDepth)
            return a._effectiveDepth.CompareTo(b._effectiveDepth);
        var sharedLength = Math.Min(a._treePath.Count, b._treePath.Count);
        for (var i = 0; i < sharedLength; i++)
            if (a._treePath[i] != b._treePath[i])
                return a._treePath[i].CompareTo(b._treePath[i]);
        // When one path begins with the other, the shorter belongs to the container, which has to
        // come first: [0, 2] sorts before [0, 2, 1].
        return a._treePath.Count.CompareTo(b._treePath.Count);
    }

    protected internal override void OnCreated()
    {
        base.OnCreated();
        ResetWidgetPanels(Object);
    }

    protected internal override void OnEnabled()
    {
        PanelList.Current.Add(this);
        _orderChanged = true;
    }

    protected internal override void OnDisabled()
    {
        PanelList.Current.Remove(this);
        ReleaseBatches();
    }

    protected internal override void OnParentChanged()
    {
        base.OnParentChanged();
        PanelList.Current.MarkOrderChanged();
    }

    protected internal override void OnChildrenChanged()
    {
        _orderChanged = true;
        PanelList.Current.MarkOrderChanged();
    }

    /// <summary>
    /// Makes the widgets inside this new panel look up their panel again, because another panel has drawn them until
    /// now.
    /// </summary>
    private void ResetWidgetPanels(SceneObject o)
    {
        if (o.GetComponent<Widget>() is { } widget)
        {
            // Marks the old panel while the widget still refers to it, so that its next read drops
            // the widget.
            widget.Panel?.MarkOrderChanged();
            widget.ResetPanel();
        }
        foreach (var child in o.ChildSpan)
            if (child.GetComponent<Panel>() is null)
                ResetWidgetPanels(child);
    }

    private void CollectWidgets()
    {
        if (!_orderChanged)
            return;
        _orderChanged = false;
        // The batches were filled in the old widget order, so rewriting quads in place would not
        // be enough.
        _batchesChanged = true;
        _widgets.Clear();
        _touchAreas.Clear();
        Collect(Object);
        Sort(_widgets, static w => w.Depth);
        Sort(_touchAreas, static a => a.Depth);
    }

    private void Collect(SceneObject o)
    {
        foreach (var component in o.ComponentSpan)
        {
            if (component is Widget { IsRunning: true } widget)
                _widgets.Add(widget);
            else if (component is TouchArea area)
                _touchAreas.Add(area);
        }
        // A nested panel collects its own subtree. Hidden or dying children are skipped with
        // everything below them.
        foreach (var child in o.ChildSpan)
            if (child is { ActiveSelf: true, IsBeingDestroyed: false } && child.GetComponent<Panel>() is null)
                Collect(child);
    }

    /// <summary>Sorts by depth. Items of equal depth stay in the order of the tree.</summary>
    private void Sort<T>(List<T> items, Func<T, int> depth)
    {
        _keys.Clear();
        var sorted = true;
        for (var i = 0; i < items.Count; i++)
        {
            // With the depth in the upper half and the index in the lower, keys are distinct, so
            // equal depths keep their order although the sort is unstable. Depths 2, 0, 2 give the
            // keys (2,0), (0,1), (2,2), which puts the items in the order 1, 0, 2.
            _keys.Add((long)depth(items[i]) << 32 | (uint)i);
            sorted &= i == 0 || _keys[i] > _keys[i - 1];
        }
        if (!sorted)
            CollectionsMarshal.AsSpan(_keys).Sort(CollectionsMarshal.AsSpan(items));
    }
}
