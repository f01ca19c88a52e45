using System.Buffers;
using Movra.Engine.Assets;

namespace Movra.Engine.Widgets;

/// <summary>
/// The texture with the glyphs of all texts, drawn at exactly the size in pixels at which the window shows them. When
/// the atlas is full it grows, or is cleared if it can't grow any more. Texts then look up their glyphs again.
/// </summary>
internal sealed class GlyphAtlas : IDisposable
{
    private const int MinSize = 1024;
    private const int MaxSize = 4096;

    private readonly Dictionary<GlyphKey, GlyphCell> _cells = [];
    private readonly GlyphTexture _texture = new(MinSize);
    private int _nextX;
    private int _nextY;
    private int _rowHeight;
    private GlyphCell _solid;

    public GlyphAtlas() => StartFirstRow();

    public static GlyphAtlas Current => GameHost.Current.GetService<GlyphAtlas>();

    public Texture Texture => _texture;

    /// <summary>Incremented when the glyphs get new positions in the atlas.</summary>
    public int Version { get; private set; }

    /// <summary>A point in an opaque part of the texture, for lines and plain rectangles.</summary>
    public Rect SolidUv => new((_solid.X + 2f) / _texture.Width, (_solid.Y + 2f) / _texture.Height, 0, 0);

    public GlyphCell GetOrRender(in GlyphKey key)
    {
        if (!_cells.TryGetValue(key, out var cell))
            _cells.Add(key, cell = Render(key));
        return cell;
    }

    /// <summary>Removes all glyphs. Called when texts will be drawn at another size.</summary>
    public void Clear() => Restart(_texture.Width);

    public void Dispose() => EngineObject.DestroyNow(_texture);

    private void Restart(int size)
    {
        _cells.Clear();
        _texture.Clear(size);
        Version++;
        StartFirstRow();
    }

    private void StartFirstRow()
    {
        (_nextX, _nextY, _rowHeight) = (1, 1, 0);
        Span<byte> solid = stackalloc byte[16];
        solid.Fill(255);
        _solid = Allocate(4, 4, 0, 0);
        _texture.Write(_solid.X, _solid.Y, 4, 4, solid);
    }

    private GlyphCell Render(in GlyphKey key)
    {
        var (fontSize, shift) = (key.Size / 4f, key.Shift / 4f);
        var (x, y, width, height) = key.Font.Measure(key.Glyph, fontSize, shift);
        if (width <= 0 || height <= 0)
            return default;
        var (spread, blur) = (key.Spread / 4f, key.Blur / 4f);
        var margin = (int)MathF.Ceiling(spread + blur * 1.5f);
        var (fullWidth, fullHeight) = (width + 2 * margin, height + 2 * margin);
        var coverage = ArrayPool<byte>.Shared.Rent(fullWidth * fullHeight);
        var cellPixels = coverage.AsSpan(0, fullWidth * fullHeight);
        cellPixels.Clear();
        key.Font.Render(key.Glyph, fontSize, shift, cellPixels[(margin * fullWidth + margin)..], width, height,
            fullWidth);
        if (margin > 0)
            GlyphShadow.Apply(cellPixels, fullWidth, fullHeight, spread, blur);
        var cell = Allocate(fullWidth, fullHeight, x - margin, -(y + height + margin));
        if (cell.Width > 0)
            _texture.Write(cell.X, cell.Y, fullWidth, fullHeight, cellPixels);
        ArrayPool<byte>.Shared.Return(coverage);
        return cell;
    }

    /// <summary>
    /// Reserves space for a glyph: row by row from the bottom, with a gap of one pixel between glyphs.
    /// </summary>
    private GlyphCell Allocate(int width, int height, int offsetX, int offsetY)
    {
        var size = _texture.Width;
        if (width + 2 > size || height + 2 > size)
            return default;
        if (_nextX + width + 1 > size)
        {
            _nextY += _rowHeight + 1;
            (_nextX, _rowHeight) = (1, 0);
        }
        if (_nextY + height + 1 > size)
        {
            Restart(Math.Min(size * 2, MaxSize));
            return Allocate(width, height, offsetX, offsetY);
        }
        var cell = new GlyphCell(_nextX, _nextY, width, height, offsetX, offsetY);
        _nextX += width + 1;
        _rowHeight = Math.Max(_rowHeight, height);
        return cell;
    }
}
