using System.Numerics;

namespace Movra.Engine.Widgets;

public partial class Label
{
    private Color _shadow = Color.Clear;
    private Vector2 _shadowOffset = new(0, -2);
    private float _shadowBlur = 1;
    private Color _outline = Color.Clear;
    private float _outlineWidth = 1;
    private float _outlineBlur = 2;
    private Color _gradient = Color.Clear;

    /// <summary>The colour of the letters' shadow; transparent for none.</summary>
    public Color Shadow
    {
        get => _shadow;
        set => Redraw(ref _shadow, value);
    }

    /// <summary>The offset of the shadow in units, to the right and up.</summary>
    public Vector2 ShadowOffset
    {
        get => _shadowOffset;
        set => Redraw(ref _shadowOffset, value);
    }

    /// <summary>How soft the shadow's edge is, in units.</summary>
    public float ShadowBlur
    {
        get => _shadowBlur;
        set => Redraw(ref _shadowBlur, value);
    }

    /// <summary>
    /// The colour of the outline around the letters, for texts in front of a picture or the scene; transparent for
    /// none.
    /// </summary>
    public Color Outline
    {
        get => _outline;
        set => Redraw(ref _outline, value);
    }

    public float OutlineWidth
    {
        get => _outlineWidth;
        set => Redraw(ref _outlineWidth, value);
    }

    public float OutlineBlur
    {
        get => _outlineBlur;
        set => Redraw(ref _outlineBlur, value);
    }

    /// <summary>
    /// The colour at the bottom of the letters, if it differs from that at the top; transparent for a single colour.
    /// </summary>
    public Color Gradient
    {
        get => _gradient;
        set => Redraw(ref _gradient, value);
    }

    private void Redraw<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        InvalidateMesh();
    }
}
