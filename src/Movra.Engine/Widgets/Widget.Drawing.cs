using System.Numerics;

namespace Movra.Engine.Widgets;

public partial class Widget
{
    private protected readonly WidgetMesh _mesh = new();
    private Panel? _panel;
    private bool _panelKnown;
    private bool _meshStale = true;
    private int _glyphVersion;

    /// <summary>The nearest panel on this object or above it, which draws the widget.</summary>
    [NotInTemplate]
    public Panel? Panel
    {
        get
        {
            if (!_panelKnown || _panel is { IsDestroyed: true })
            {
                _panel = Object.GetComponentInParent<Panel>();
                _panelKnown = true;
            }
            return _panel;
        }
    }

    /// <summary>
    /// The render queue that the widget is drawn with. Effects take one more to lie above it, one less to lie below.
    /// </summary>
    public int RenderQueue =>
        Batch is { } run ? run.RenderQueue : Panel is { } panel ? panel.StartQueue : Panel.FirstQueue;

    /// <summary>How opaque the widget is, with all widgets above it; panels fade by themselves.</summary>
    internal float InheritedAlpha
    {
        get
        {
            var alpha = _alpha;
            for (var r = ParentBox; r is Widget w; r = r.ParentBox)
                alpha *= w._alpha;
            return alpha;
        }
    }

    /// <summary>The bytes that tell the shader how grey and how bright it is.</summary>
    internal uint Tone => (_grey ? 0xffu : 0) | (_bright ? 0xff00u : 0);

    /// <summary>What the panel keeps on the widget's place in its buffers.</summary>
    internal WidgetBatch? Batch { get; set; }

    internal WidgetSlot Slot;

    /// <summary>The material to draw with in place of the common one.</summary>
    internal virtual IWidgetMaterial? OwnMaterial => null;

    /// <summary>The area, in the widget's own space, over which its order against others matters.</summary>
    private protected virtual Rect CoveredArea => _mesh.Bounds;

    /// <summary>That area in the panel's space.</summary>
    internal Rect PlacedArea
    {
        get
        {
            var r = CoveredArea;
            Span<Vector2> corners = [new(r.X, r.Y), new(r.X, r.Top), new(r.Right, r.Top), new(r.Right, r.Y)];
            var low = new Vector2(float.MaxValue);
            var high = new Vector2(float.MinValue);
            foreach (var corner in corners)
            {
                var placed = Vector2.Transform(corner, Slot.ToPanel);
                low = Vector2.Min(low, placed);
                high = Vector2.Max(high, placed);
            }
            return Rect.FromEdges(low.X, low.Y, high.X, high.Y);
        }
    }

    /// <summary>Text is drawn on whole pixels where it rests.</summary>
    internal virtual bool IsText => false;

    /// <summary>Has the widget drawn anew. Setting anything on it does so by itself.</summary>
    public virtual void InvalidateMesh()
    {
        _meshStale = true;
        Slot.IsChanged = true;
    }

    /// <summary>What the widget shows may have another shape, which its own has to follow.</summary>
    private protected void MarkContentChanged()
    {
        InvalidateMesh();
        if (KeepAspect != AspectLock.Free)
            InvalidateLayout();
    }

    /// <summary>The widget's quads, up to date.</summary>
    internal WidgetMesh Mesh
    {
        get
        {
            if (!_meshStale)
                return _mesh;
            _meshStale = false;
            _mesh.Clear();
            SafeCaller.Call(this, _mesh, static (widget, mesh) => widget.OnBuildMesh(mesh));
            return _mesh;
        }
    }

    /// <summary>Adds what the widget shows, in its own space and in its own colours.</summary>
    protected virtual void OnBuildMesh(WidgetMesh mesh)
    {
    }

    protected internal override void OnEnabled() => Panel?.MarkOrderChanged();

    protected internal override void OnDisabled() => Panel?.MarkOrderChanged();

    protected internal override void OnLayerChanged() => Panel?.MarkOrderChanged();

    protected internal override void OnParentChanged()
    {
        base.OnParentChanged();
        _panel?.MarkOrderChanged();
        _panelKnown = false;
        if (IsRunning)
            Panel?.MarkOrderChanged();
    }

    protected internal override void OnChildrenChanged() => Panel?.MarkOrderChanged();

    /// <summary>The widget lies still, drawn with this many pixels to one of its units.</summary>
    internal virtual void OnRested(float pixelsPerUnit)
    {
    }

    /// <summary>What was taken from the atlas of glyphs lies elsewhere in it now.</summary>
    internal virtual void OnGlyphsMoved()
    {
    }

    internal void FollowGlyphs(int version)
    {
        if (_glyphVersion == version)
            return;
        _glyphVersion = version;
        OnGlyphsMoved();
    }

    internal void ForgetPanel() => _panelKnown = false;

    private static void MarkFaded(SceneObject o)
    {
        if (o.GetComponent<Panel>() is not null)
            return;
        if (o.GetComponent<Widget>() is { } widget)
            widget.Slot.IsChanged = true;
        foreach (var child in o.ChildList)
            MarkFaded(child);
    }
}
