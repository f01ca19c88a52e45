using System.Numerics;

namespace Movra.Engine.Widgets;

public partial class Widget
{
    private protected readonly WidgetMesh _mesh = new();
    private Panel? _panel;
    private bool _panelKnown;
    private bool _isMeshOutdated = true;
    private int _glyphVersion;

    /// <summary>The panel that draws the widget: the nearest one on this object or its parents.</summary>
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
    /// The render queue in which the widget is drawn. Effects in the next higher queue lie in front of it, those in the
    /// next lower one behind it.
    /// </summary>
    public int RenderQueue =>
        Batch is { } batch ? batch.RenderQueue : Panel is { } panel ? panel.StartQueue : Panel.LowestQueue;

    /// <summary>
    /// The widget's alpha multiplied by that of the widgets that contain it, up to the panel. The panel adds its own
    /// alpha when it draws.
    /// </summary>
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

    /// <summary>Tells the shader whether the widget is drawn in grey (lowest byte) or brighter (second byte).</summary>
    internal uint Tone => (_grey ? 0xffu : 0) | (_bright ? 0xff00u : 0);

    /// <summary>The panel's batch that contains the widget's quads, or null.</summary>
    internal WidgetBatch? Batch { get; set; }

    internal WidgetSlot Slot;

    /// <summary>The material that replaces the default one, or null.</summary>
    internal virtual IWidgetMaterial? OwnMaterial => null;

    /// <summary>
    /// The area, in the widget's own space, where the drawing order relative to other widgets must be kept.
    /// </summary>
    private protected virtual Rect CoveredArea => _mesh.Bounds;

    /// <summary>The <see cref="CoveredArea"/> in the panel's space.</summary>
    internal Rect CoveredAreaInPanel
    {
        get
        {
            var r = CoveredArea;
            Span<Vector2> corners = [new(r.X, r.Y), new(r.X, r.Top), new(r.Right, r.Top), new(r.Right, r.Y)];
            var low = new Vector2(float.MaxValue);
            var high = new Vector2(float.MinValue);
            foreach (var corner in corners)
            {
                var transformedCorner = Vector2.Transform(corner, Slot.ToPanel);
                low = Vector2.Min(low, transformedCorner);
                high = Vector2.Max(high, transformedCorner);
            }
            return Rect.FromEdges(low.X, low.Y, high.X, high.Y);
        }
    }

    /// <summary>
    /// Whether the widget is a text. A text is moved to whole pixels as one piece, not letter by letter.
    /// </summary>
    internal virtual bool IsText => false;

    /// <summary>
    /// Marks the widget's quads as outdated. Properties that affect the quads call this by themselves.
    /// </summary>
    public virtual void InvalidateMesh()
    {
        _isMeshOutdated = true;
        Slot.IsChanged = true;
    }

    /// <summary>
    /// Marks the quads as outdated, and also the layout if the widget's size depends on the shape of its content.
    /// </summary>
    private protected void MarkContentChanged()
    {
        InvalidateMesh();
        if (KeepAspect != AspectLock.Free)
            InvalidateLayout();
    }

    /// <summary>The widget's quads, rebuilt if they are outdated.</summary>
    internal WidgetMesh Mesh
    {
        get
        {
            if (!_isMeshOutdated)
                return _mesh;
            _isMeshOutdated = false;
            _mesh.Clear();
            SafeCaller.Call(this, _mesh, static (widget, mesh) => widget.OnBuildMesh(mesh));
            return _mesh;
        }
    }

    /// <summary>
    /// Adds the quads that the widget shows, in its own space. The alpha of the widgets that contain it is applied
    /// later.
    /// </summary>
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

    /// <summary>
    /// Called when the widget's scale on the screen has stopped changing, with the number of pixels per unit.
    /// </summary>
    internal virtual void OnScaleSettled(float pixelsPerUnit)
    {
    }

    /// <summary>Called when the glyphs have new positions in the glyph atlas.</summary>
    internal virtual void OnGlyphsMoved()
    {
    }

    internal void UpdateGlyphVersion(int version)
    {
        if (_glyphVersion == version)
            return;
        _glyphVersion = version;
        OnGlyphsMoved();
    }

    internal void ResetPanel() => _panelKnown = false;

    private static void MarkAlphaChanged(SceneObject o)
    {
        if (o.GetComponent<Panel>() is not null)
            return;
        if (o.GetComponent<Widget>() is { } widget)
            widget.Slot.IsChanged = true;
        foreach (var child in o.ChildSpan)
            MarkAlphaChanged(child);
    }
}
