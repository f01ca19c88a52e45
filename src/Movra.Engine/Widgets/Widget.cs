using System.Numerics;
using Movra.Engine.Assets;
using Movra.Engine.Templates;
using Movra.Engine.Tweens;

namespace Movra.Engine.Widgets;

/// <summary>
/// A rectangle with a size, a colour and a position in its panel's drawing order. A plain widget draws nothing and only
/// contains others. A panel draws its widgets by depth, and those of equal depth in the order of the tree.
/// </summary>
[TemplateKind("widget")]
public partial class Widget : LayoutBox, IHasAlpha, IHasColor, IHasSize
{
    private Pivot _pivot = Pivot.Center;
    private int _depth;
    private Color _color = Color.White;
    private float _alpha = 1;
    private bool _grey;
    private bool _bright;
    private AspectLock _keepAspect;
    private Vector2 _nudge;

    /// <summary>
    /// The point of the widget that lies at the object's position. Changing it doesn't move the widget on the screen.
    /// </summary>
    public Pivot Pivot
    {
        get => _pivot;
        set
        {
            if (_pivot == value)
                return;
            if (IsReady)
            {
                var shift = (value.GetOffset() - _pivot.GetOffset()) * new Vector2(Width, Height);
                Transform.LocalPosition += Vector3.Transform(new Vector3(shift, 0) * Transform.LocalScale,
                    Transform.LocalRotation);
                foreach (var child in Object.ChildSpan)
                    child.Transform.LocalPosition -= new Vector3(shift, 0);
            }
            _pivot = value;
            if (!IsReady)
                return;
            InvalidateMesh();
            NotifyShapeChanged();
        }
    }

    /// <summary>The widget's position in the panel's drawing order; higher values are further in front.</summary>
    public int Depth
    {
        get => _depth;
        set
        {
            if (SetIfChanged(ref _depth, value))
                Panel?.MarkOrderChanged();
        }
    }

    /// <summary>Whether the widget keeps its depth when a screen renumbers the depths of its widgets.</summary>
    public bool KeepDepth { get; set; }

    public Color Color
    {
        get => _color;
        set
        {
            if (SetIfChanged(ref _color, value))
                InvalidateMesh();
        }
    }

    /// <summary>The opacity of the widget and its child objects. At 0 the widget still receives clicks.</summary>
    public float Alpha
    {
        get => _alpha;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (_alpha == value)
                return;
            _alpha = value;
            MarkAlphaChanged(Object);
        }
    }

    /// <summary>
    /// Whether the widget is drawn in shades of grey. This affects the widget alone; <see cref="WidgetTree.SetGrey"/>
    /// includes its child objects.
    /// </summary>
    public bool Grey
    {
        get => _grey;
        set
        {
            if (SetIfChanged(ref _grey, value))
                InvalidateMesh();
        }
    }

    /// <summary>Whether the widget is highlighted by drawing it 50 % brighter.</summary>
    public bool Bright
    {
        get => _bright;
        set
        {
            if (SetIfChanged(ref _bright, value))
                InvalidateMesh();
        }
    }

    /// <summary>Which side is computed from the other one to keep the ratio of <see cref="Aspect"/>.</summary>
    public AspectLock KeepAspect
    {
        get => _keepAspect;
        set
        {
            _keepAspect = value;
            InvalidateLayout();
        }
    }

    /// <summary>The ratio of width to height; 0 for that of the picture shown.</summary>
    public float Aspect { get; set; }

    /// <summary>
    /// A temporary shift of the widget and its child objects, in units. It doesn't affect the layout.
    /// </summary>
    [NotInTemplate]
    public Vector2 Nudge
    {
        get => _nudge;
        set
        {
            if (_nudge == value)
                return;
            Transform.LocalPosition += new Vector3(value - _nudge, 0);
            _nudge = value;
        }
    }

    /// <summary>The texture that the widget's quads are drawn with.</summary>
    public virtual Texture? MainTexture => null;

    /// <summary>Sets the widget's size to that of its image, if it shows one.</summary>
    public virtual void ResizeToImage()
    {
    }

    internal override Vector2 PivotOffset => _pivot.GetOffset();

    internal override Vector2 LayoutPosition
    {
        get => base.LayoutPosition - _nudge;
        set => base.LayoutPosition = value + _nudge;
    }

    /// <summary>The ratio of width to height of the content shown; 0 if there is none.</summary>
    protected virtual float ContentAspect => 0;

    private protected override (int Width, int Height) FitContent(int width, int height)
    {
        var aspect = _keepAspect == AspectLock.Free ? 0 : Aspect > 0 ? Aspect : ContentAspect;
        if (aspect <= 0)
            return (width, height);
        return _keepAspect == AspectLock.ByWidth
            ? (width, (int)MathF.Round(width / aspect))
            : ((int)MathF.Round(height * aspect), height);
    }

    private protected override void OnResized()
    {
        InvalidateMesh();
        Object.GetComponent<Panel>()?.InvalidateLayout();
        Object.GetComponent<ProgressBar>()?.OnResized();
    }
}
