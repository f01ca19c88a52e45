using System.Numerics;
using Movra.Engine.Assets;
using Movra.Engine.Templates;
using Movra.Engine.Tweens;

namespace Movra.Engine.Widgets;

/// <summary>
/// A rectangle with a size, a colour and a place in its panel's drawing order. By itself it draws nothing and serves to
/// hold others. The widgets of a panel are drawn by depth, those of equal depth in the order of the tree.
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

    /// <summary>The point that stands on the object's position. Changing it leaves the widget where it is.</summary>
    public Pivot Pivot
    {
        get => _pivot;
        set
        {
            if (_pivot == value)
                return;
            if (IsReady)
            {
                var shift = (value.Offset() - _pivot.Offset()) * new Vector2(Width, Height);
                Transform.LocalPosition += Vector3.Transform(new Vector3(shift, 0) * Transform.LocalScale,
                    Transform.LocalRotation);
                foreach (var child in Object.ChildList)
                    child.Transform.LocalPosition -= new Vector3(shift, 0);
            }
            _pivot = value;
            if (!IsReady)
                return;
            InvalidateMesh();
            NotifyShapeChanged();
        }
    }

    /// <summary>The place in the panel's drawing order; higher is further in front.</summary>
    public int Depth
    {
        get => _depth;
        set
        {
            if (Replace(ref _depth, value))
                Panel?.MarkOrderChanged();
        }
    }

    /// <summary>Set for widgets whose depth is left alone when depths are given anew.</summary>
    public bool KeepDepth { get; set; }

    public Color Color
    {
        get => _color;
        set
        {
            if (Replace(ref _color, value))
                InvalidateMesh();
        }
    }

    /// <summary>How opaque the widget and all below it are. At 0 it still takes clicks.</summary>
    public float Alpha
    {
        get => _alpha;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (_alpha == value)
                return;
            _alpha = value;
            MarkFaded(Object);
        }
    }

    /// <summary>Drawn without colour. It counts for this widget alone: see <see cref="WidgetTree.SetGrey"/>.</summary>
    public bool Grey
    {
        get => _grey;
        set
        {
            if (Replace(ref _grey, value))
                InvalidateMesh();
        }
    }

    /// <summary>Drawn half as bright again, to catch the eye.</summary>
    public bool Bright
    {
        get => _bright;
        set
        {
            if (Replace(ref _bright, value))
                InvalidateMesh();
        }
    }

    /// <summary>Which side follows the other, in the proportion of <see cref="Aspect"/>.</summary>
    public AspectLock KeepAspect
    {
        get => _keepAspect;
        set
        {
            _keepAspect = value;
            InvalidateLayout();
        }
    }

    /// <summary>Width to height; 0 for that of the picture shown.</summary>
    public float Aspect { get; set; }

    /// <summary>Moves the whole branch by some units without touching its layout.</summary>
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

    /// <summary>The texture that most of the widget is drawn with.</summary>
    public virtual Texture? MainTexture => null;

    /// <summary>Takes the size of what is shown, where it has one.</summary>
    public virtual void MakePixelPerfect()
    {
    }

    internal override Vector2 PivotOffset => _pivot.Offset();

    internal override Vector2 LayoutPosition
    {
        get => base.LayoutPosition - _nudge;
        set => base.LayoutPosition = value + _nudge;
    }

    /// <summary>The width to height of what is shown; 0 when nothing is.</summary>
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
