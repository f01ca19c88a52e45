using Movra.Engine.Assets;

namespace Movra.Engine.Widgets;

/// <summary>The caret and the selection of a text input.</summary>
internal sealed class TextMarks : Widget
{
    private readonly List<(Rect Area, Color Color)> _marks = [];

    public override Texture? MainTexture => GlyphAtlas.Current.Texture;

    public void Clear()
    {
        if (_marks.Count == 0)
            return;
        _marks.Clear();
        MarkChanged();
    }

    public void Add(Rect area, Color color)
    {
        _marks.Add((area, color));
        MarkChanged();
    }

    internal override void OnGlyphsMoved() => MarkChanged();

    protected override void OnFill(WidgetMesh mesh)
    {
        foreach (var (area, color) in _marks)
            mesh.AddQuad(area, GlyphAtlas.Current.SolidUv, color);
    }
}
