using Movra.Engine.Assets;
using Movra.Engine.Templates;

namespace Movra.Engine.Widgets;

/// <summary>A plain rectangle of one colour, or of two that blend from its upper to its lower edge.</summary>
[TemplateKind("fill")]
public sealed class ColorBox : Widget
{
    private Color _bottomColor = Color.Clear;

    /// <summary>The colour at the lower edge; clear for the same as at the upper one.</summary>
    public Color BottomColor
    {
        get => _bottomColor;
        set
        {
            _bottomColor = value;
            InvalidateMesh();
        }
    }

    // Drawn with the texts' texture, it joins their run.
    public override Texture? MainTexture => GlyphAtlas.Current.Texture;

    internal override void OnGlyphsMoved() => InvalidateMesh();

    protected override void OnBuildMesh(WidgetMesh mesh) =>
        mesh.AddQuad(LocalRect, GlyphAtlas.Current.SolidUv, _bottomColor.A > 0 ? _bottomColor : Color, Color);
}
