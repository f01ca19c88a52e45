/*
 * Turns one atlas sprite into textured quads and appends them to a mesh. Fill is the entry point:
 * it settles the kind, takes the trimmed padding off the area and passes the rest to the method
 * for that kind. Texture coordinates start from Uv, and positions stay in the space of the given
 * area. Mirroring swaps paddings and borders and reverses texture coordinates, so the quads
 * themselves keep their place. Flip and PixelSize have to be set in the initializer, before Fill.
 */
using System.Numerics;
using Movra.Engine.Assets;

namespace Movra.Engine.Widgets;

/// <summary>Adds the quads of one sprite to a mesh.</summary>
internal readonly ref struct SpriteMeshBuilder(WidgetMesh mesh, AtlasSprite sprite, Texture texture, Color color)
{
    public SpriteFlip Flip { get; init; }

    /// <summary>
    /// Used only for sliced and tiled sprites. Left unset it is 0, and FillTiled then draws
    /// nothing.
    /// </summary>
    public float PixelSize { get; init; }

    private bool IsMirrored => (Flip & SpriteFlip.Horizontal) != 0;

    private bool IsUpsideDown => (Flip & SpriteFlip.Vertical) != 0;

    /// <summary>The sprite's rectangle in texture coordinates.</summary>
    private Rect Uv
    {
        get
        {
            var (u, v) = (1f / texture.Width, 1f / texture.Height);
            // The sprite's Y counts down from the top of the texture while v grows upwards. With Y
            // = 0 and a height of 64 in a texture 256 high, v runs from 0.75 to 1.
            return new Rect(sprite.X * u, 1 - (sprite.Y + sprite.Height) * v, sprite.Width * u, sprite.Height * v);
        }
    }

    public void Fill(Rect area, SpriteKind kind, float amount, FillDirection direction)
    {
        var hasBorders = sprite.BorderLeft + sprite.BorderRight + sprite.BorderBottom + sprite.BorderTop > 0;
        if (kind == SpriteKind.Auto)
            kind = hasBorders ? SpriteKind.Sliced : SpriteKind.Simple;
        // A sliced sprite without borders, or a completely filled one without borders, ends in the
        // default case as a single stretched quad.
        switch (kind)
        {
            case SpriteKind.Sliced when hasBorders:
                // Padding is scaled like the borders here, by a fixed factor, instead of
                // stretching with the area.
                FillSliced(Inset(area, PixelSize / sprite.Scale, PixelSize / sprite.Scale));
                break;
            case SpriteKind.Tiled:
                FillTiled(Inset(area, PixelSize / sprite.Scale, PixelSize / sprite.Scale));
                break;
            case SpriteKind.Filled when amount < 1 || hasBorders:
                FillPart(InsetStretched(area), amount, direction);
                break;
            case SpriteKind.Diamond:
                FillDiamond(InsetStretched(area));
                break;
            default:
                AddRect(InsetStretched(area), Uv);
                break;
        }
    }

    /// <summary>
    /// Returns the area without the transparent edge that was cut off when the sprite was packed. Negative padding, as
    /// for a shadow, enlarges the area instead.
    /// </summary>
    private Rect Inset(in Rect area, float scaleX, float scaleY)
    {
        var (left, right, bottom, top) =
            (sprite.PaddingLeft, sprite.PaddingRight, sprite.PaddingBottom, sprite.PaddingTop);
        // Padding is stored for the unflipped image, so a flip moves each margin to the opposite
        // side.
        if (IsMirrored)
            (left, right) = (right, left);
        if (IsUpsideDown)
            (bottom, top) = (top, bottom);
        return Rect.FromEdges(area.X + left * scaleX, area.Y + bottom * scaleY, area.Right - right * scaleX,
            area.Top - top * scaleY);
    }

    /// <summary>
    /// Scales the padding along with the image. A sprite 80 wide with padding of 10 on both sides,
    /// in an area 200 wide, gets a scale of 2 and covers the middle 160. The lower limit of 1
    /// prevents division by zero or by a negative size, since padding can be negative.
    /// </summary>
    private Rect InsetStretched(in Rect area) => Inset(area,
        area.Width / Math.Max(1, sprite.PaddingLeft + sprite.Width + sprite.PaddingRight),
        area.Height / Math.Max(1, sprite.PaddingBottom + sprite.Height + sprite.PaddingTop));

    private void FillSliced(in Rect area)
    {
        var unit = PixelSize / sprite.Scale;
        var uv = Uv;
        Span<float> xs = stackalloc float[4];
        Span<float> ys = stackalloc float[4];
        Span<float> us = stackalloc float[4];
        Span<float> vs = stackalloc float[4];
        Cut(area.X, area.Right, sprite.BorderLeft, sprite.BorderRight, unit, IsMirrored, xs);
        Cut(area.Y, area.Top, sprite.BorderBottom, sprite.BorderTop, unit, IsUpsideDown, ys);
        CutUv(uv.X, uv.Right, sprite.BorderLeft, sprite.BorderRight, sprite.Width, IsMirrored, us);
        CutUv(uv.Y, uv.Top, sprite.BorderBottom, sprite.BorderTop, sprite.Height, IsUpsideDown, vs);
        // Four cuts on each axis give a grid of nine cells. Cells without width or height are
        // skipped, as when a border is 0.
        for (var row = 0; row < 3; row++)
            for (var column = 0; column < 3; column++)
                if (xs[column + 1] > xs[column] && ys[row + 1] > ys[row])
                    mesh.AddQuad(Rect.FromEdges(xs[column], ys[row], xs[column + 1], ys[row + 1]),
                        Rect.FromEdges(us[column], vs[row], us[column + 1], vs[row + 1]), color);

        // Finds where the borders cut an axis. If both together don't fit, they are scaled down by the same factor.
        static void Cut(float from, float to, float low, float high, float unit, bool flipped, Span<float> cuts)
        {
            if (flipped)
                (low, high) = (high, low);
            // Borders of 20 and 20 in a length of 30, with a unit of 1, give 0.75: both shrink to
            // 15 and the middle disappears.
            var fit = low + high > 0 ? Math.Min(1, (to - from) / ((low + high) * unit)) : 1;
            cuts[0] = from;
            cuts[1] = from + low * unit * fit;
            cuts[2] = to - high * unit * fit;
            cuts[3] = to;
        }

        static void CutUv(float from, float to, float low, float high, float pixels, bool flipped, Span<float> cuts)
        {
            // The texture is cut at the full border widths even if Cut scaled the borders down, so
            // a border is squeezed and not cropped.
            var texel = (to - from) / pixels;
            cuts[0] = from;
            cuts[1] = from + low * texel;
            cuts[2] = to - high * texel;
            cuts[3] = to;
            // Cuts at 0, 0.2, 0.9 and 1 become 1, 0.9, 0.2 and 0. The first cell then shows the
            // high border mirrored, matching the swapped widths in Cut.
            if (flipped)
                cuts.Reverse();
        }
    }

    private void FillTiled(in Rect area)
    {
        var size = new Vector2(sprite.Width, sprite.Height) * (PixelSize / sprite.Scale);
        // Draws nothing if a tile is smaller than one unit, because that would take too many quads.
        if (size.X < 1 || size.Y < 1)
            return;
        var uv = Uv;
        // The tolerance keeps rounding errors from adding a sliver of a tile at the end.
        for (var y = area.Y; y < area.Top - 0.01f; y += size.Y)
            for (var x = area.X; x < area.Right - 0.01f; x += size.X)
            {
                // The last tile of a row or column is cut to fit, and its texture part by the same
                // ratio. Tiles of 40 in a width of 100 end with one 20 wide that uses half of the
                // texture width.
                var (width, height) = (Math.Min(size.X, area.Right - x), Math.Min(size.Y, area.Top - y));
                AddRect(new Rect(x, y, width, height),
                    uv with { Width = uv.Width * width / size.X, Height = uv.Height * height / size.Y });
            }
    }

    private void FillPart(in Rect area, float amount, FillDirection direction)
    {
        if (amount <= 0)
            return;
        // Relies on the order of the enum: each value from Clockwise on is drawn as a sector, and
        // those after it run counter-clockwise.
        if (direction >= FillDirection.Clockwise)
        {
            FillSector(area, amount, direction == FillDirection.Clockwise ? 1 : -1);
            return;
        }
        // The edges of the visible part, as fractions. Left with an amount of 0.25 keeps 0.75 to
        // 1, so it grows from the right edge.
        var (left, bottom, right, top) = direction switch
        {
            FillDirection.Left => (1 - amount, 0f, 1f, 1f),
            FillDirection.Up => (0, 0, 1, amount),
            FillDirection.Down => (0, 1 - amount, 1, 1),
            _ => (0, 0, amount, 1),
        };
        // The texture is flipped before it is cut, so that the fill direction refers to the image
        // as seen. AddRect must not flip it again, which would undo the first flip.
        AddRect(VisiblePart(area), VisiblePart(Flipped(Uv)), flip: false);

        Rect VisiblePart(in Rect r) =>
            new(r.X + r.Width * left, r.Y + r.Height * bottom, r.Width * (right - left), r.Height * (top - bottom));
    }

    /// <summary>
    /// Fills the part of the area that a clock hand sweeps when it starts at the top. Adds one quad for each quarter
    /// turn, the last of which may be incomplete.
    /// </summary>
    private void FillSector(in Rect area, float amount, int direction)
    {
        // Edge midpoints and corners alternate clockwise from the top, so the end of one quarter
        // is the start of the next.
        ReadOnlySpan<Vector2> edgePoints =
            [new(0, 1), new(1, 1), new(1, 0), new(1, -1), new(0, -1), new(-1, -1), new(-1, 0), new(-1, 1), new(0, 1)];
        Span<Vector2> points = stackalloc Vector2[4];
        for (var quarter = 0; quarter < 4 && amount * 4 > quarter; quarter++)
        {
            var (start, corner, end) =
                (edgePoints[quarter * 2], edgePoints[quarter * 2 + 1], edgePoints[quarter * 2 + 2]);
            // An amount of 0.6 gives 2.4 quarters: two whole ones and a third with an angle of 36
            // degrees.
            var angle = Math.Min(1, amount * 4 - quarter) * MathF.PI / 2;
            points[0] = Vector2.Zero;
            points[1] = start;
            // Up to 45 degrees the hand meets the edge before the corner, and two equal points
            // reduce the quad to a triangle. Beyond that the quad includes the corner, and the
            // hand meets the next edge at a distance from its midpoint that falls to 0 at 90
            // degrees.
            if (angle <= MathF.PI / 4)
                points[2] = points[3] = start + (corner - start) * MathF.Tan(angle);
            else
                (points[2], points[3]) = (corner, end + (corner - end) * MathF.Tan(MathF.PI / 2 - angle));
            AddQuad(area, points, direction);
        }
    }

    /// <summary>Draws the diamond with blunt tips, so that the soft edge of the image isn't cut off there.</summary>
    private void FillDiamond(in Rect area)
    {
        const float Tip = 0.05f;
        // The upper part, a thin middle band and the lower part share their edges, so they join
        // without gaps. In an area 100 wide the flat tip is 5 wide.
        AddQuad(area, [new(-1, Tip), new(-Tip, 1), new(Tip, 1), new(1, Tip)], 1);
        AddQuad(area, [new(-1, -Tip), new(-1, Tip), new(1, Tip), new(1, -Tip)], 1);
        AddQuad(area, [new(-Tip, -1), new(-1, -Tip), new(1, -Tip), new(Tip, -1)], 1);
    }

    /// <summary>
    /// Adds a quad. Its corners are given relative to the area, from (-1, -1) at the lower left to (1, 1) at the upper
    /// right; a direction of -1 mirrors them horizontally.
    /// </summary>
    private void AddQuad(in Rect area, ReadOnlySpan<Vector2> points, int direction)
    {
        Span<Vector2> corners = stackalloc Vector2[4];
        Span<Vector2> uvs = stackalloc Vector2[4];
        var uv = Flipped(Uv);
        for (var i = 0; i < 4; i++)
        {
            // The same fraction places the corner and its texture point, so a direction of -1
            // moves the covered part without mirroring the image.
            var fraction = new Vector2(points[i].X * direction, points[i].Y) / 2 + new Vector2(0.5f);
            corners[i] = new Vector2(area.X + area.Width * fraction.X, area.Y + area.Height * fraction.Y);
            uvs[i] = new Vector2(uv.X + uv.Width * fraction.X, uv.Y + uv.Height * fraction.Y);
        }
        mesh.AddQuad(corners, uvs, color);
    }

    private void AddRect(in Rect rect, in Rect uv, bool flip = true)
    {
        if (rect.Width > 0 && rect.Height > 0)
            mesh.AddQuad(rect, flip ? Flipped(uv) : uv, color);
    }

    private Rect Flipped(Rect uv)
    {
        // A negative width makes the texture run backwards: X = 0.2 with a width of 0.3 becomes X
        // = 0.5 with -0.3.
        if (IsMirrored)
            uv = uv with { X = uv.Right, Width = -uv.Width };
        if (IsUpsideDown)
            uv = uv with { Y = uv.Top, Height = -uv.Height };
        return uv;
    }
}
