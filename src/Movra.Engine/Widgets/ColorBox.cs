using Movra.Engine.Assets;
using Movra.Engine.Templates;

namespace Movra.Engine.Widgets;

/// <summary>A rectangle of a single colour, or with a gradient from its upper to its lower edge.</summary>
[TemplateKind("fill")]
public sealed class ColorBox : Widget
{
    private Color _bottomColor = Color.Clear;

    /// <summary>
    /// The colour at the lower edge. If it is fully transparent, the whole box has the colour of the upper edge.
    /// </summary>
    public Color BottomColor
    {
        get => _bottomColor;
        set
        {
            _bottomColor = value;
            InvalidateMesh();
        }
    }

    // Uses the glyph atlas, which has an opaque white area, so that boxes and texts can be drawn in one batch.
    public override Texture? MainTexture => GlyphAtlas.Current.Texture;

    internal override void OnGlyphsMoved() => InvalidateMesh();

    protected override void OnBuildMesh(WidgetMesh mesh) =>
        mesh.AddQuad(LocalRect, GlyphAtlas.Current.SolidUv, _bottomColor.A > 0 ? _bottomColor : Color, Color);
}
