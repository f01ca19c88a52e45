/*
 * Shows emoji as child sprites placed over the glyphs that carry them, each time the label is
 * arranged. PlaceEmoji goes through the glyphs and the children named "emoji" side by side,
 * reusing sprites in child order and adding new ones when they run out. NextEmoji finds the next
 * reusable child, and those left at the end are deactivated rather than destroyed.
 */
using System.Numerics;

namespace Movra.Engine.Widgets;

public partial class Label
{
    private const string EmojiName = "emoji";

    private protected override void Arrange()
    {
        base.Arrange();
        if (_emoji is not null || DefaultEmoji is not null)
            PlaceEmoji();
    }

    /// <summary>
    /// Shows the text's emoji as sprites on child objects, and hides sprites that are left over from another text.
    /// </summary>
    private void PlaceEmoji()
    {
        ArrangeText();
        var next = 0;
        for (var i = 0; i < _layout.Glyphs.Length; i++)
        {
            if (_layout.Glyphs[i].Emoji is not { } symbol)
                continue;
            var sprite = NextEmoji(ref next) ?? WidgetTree.AddWidget<Sprite>(Object, EmojiName);
            // Continues after this child, so that no sprite is used for two glyphs.
            next = sprite.Object.SiblingIndex + 1;
            ref var glyph = ref _layout.Glyphs[i];
            var size = (int)MathF.Round(glyph.Advance);
            sprite.Object.SetActive(IsShown(glyph));
            sprite.Image = symbol.Sprite;
            (sprite.Width, sprite.Height) = (size, size);
            var origin = GetLineOrigin(glyph.Line);
            // Centres the sprite on the glyph's advance, a little above the baseline.
            sprite.Transform.LocalPosition = new Vector3(origin.X + glyph.X + glyph.Advance / 2,
                origin.Y + _fittedFontSize * 0.36f, 0);
        }
        while (NextEmoji(ref next) is { } spare)
        {
            spare.Object.SetActive(false);
            next++;
        }
    }

    /// <summary>
    /// Leaves the index at the child it finds, so the caller must move past it or gets the same
    /// sprite again.
    /// </summary>
    private Sprite? NextEmoji(ref int from)
    {
        for (; from < Object.ChildCount; from++)
            if (Object.Children[from] is { Name: EmojiName, IsBeingDestroyed: false } child
                && child.GetComponent<Sprite>() is { } sprite)
                return sprite;
        return null;
    }
}
