/*
 * Turns the tags that ReadText meets into changes of its running style, which it copies into each
 * glyph that follows. Colours and links share one stack, so the latest of either ends first; the
 * other styles aren't stacked and don't nest. ReadText clears the stack after each text.
 */
namespace Movra.Engine.Widgets;

internal sealed partial class TextLayout
{
    // The colours and links that apply again when the current ones end.
    private readonly List<(Color Color, bool HasColor, int Link)> _outerStyles = [];

    private void ApplyTag(in MarkupTag tag, ref TextGlyph style)
    {
        switch (tag.Kind)
        {
            case MarkupKind.Color:
                Push(style);
                style.Color = _format.Inks?.NearestTo(tag.Color) ?? tag.Color;
                style.HasColor = true;
                break;
            case MarkupKind.Link:
                Push(style);
                _links.Add(tag.Link!);
                // Counting after adding gives the first link 1, so 0 can mean no link.
                style.Link = _links.Count;
                break;
            case MarkupKind.End:
                Pop(ref style);
                break;
            case MarkupKind.LinkEnd:
                // Also ends colours that were begun within the link and not ended.
                while (style.Link != 0 && _outerStyles.Count > 0)
                    Pop(ref style);
                break;
            case MarkupKind.Bold:
                // In a label that is bold itself, the closing tag leaves letters bold.
                style.Bold = !tag.IsClosing || _format.Bold;
                break;
            case MarkupKind.Underline:
                style.Underline = !tag.IsClosing;
                break;
            case MarkupKind.Strike:
                style.Strike = !tag.IsClosing;
                break;
            // At font size 20, these letters have size 14 and sit 3 units lower.
            case MarkupKind.Sub:
                (style.Scale, style.Rise) = tag.IsClosing ? (1, 0) : (0.7f, -0.15f);
                break;
            case MarkupKind.Sup:
                (style.Scale, style.Rise) = tag.IsClosing ? (1, 0) : (0.7f, 0.35f);
                break;
        }
    }

    private void Push(in TextGlyph style) => _outerStyles.Add((style.Color, style.HasColor, style.Link));

    private void Pop(ref TextGlyph style)
    {
        // An end tag with nothing to end has no effect.
        if (_outerStyles.Count == 0)
            return;
        (style.Color, style.HasColor, style.Link) = _outerStyles[^1];
        _outerStyles.RemoveAt(_outerStyles.Count - 1);
    }
}
