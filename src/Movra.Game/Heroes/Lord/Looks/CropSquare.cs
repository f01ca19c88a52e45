namespace Movra.Game;

/// <summary>A square within a picture as it is shown, counted from the picture's lower left corner.</summary>
public readonly record struct CropSquare(int X, int Y, int Side, int PictureWidth, int PictureHeight)
{
    private const int SmallestSide = 76;

    public int MaxSide => Math.Min(PictureWidth, PictureHeight);
    public int MinSide => Math.Min(SmallestSide, MaxSide);

    /// <summary>The largest square in the middle of a picture that is made to fit a frame, never enlarged.</summary>
    public static CropSquare Fit(int width, int height, int frameWidth, int frameHeight)
    {
        var scale = Math.Min(1, Math.Min((float)frameWidth / width, (float)frameHeight / height));
        (width, height) = (Math.Max(1, (int)MathF.Round(width * scale)), Math.Max(1, (int)MathF.Round(height * scale)));
        var side = Math.Min(width, height);
        return new CropSquare((width - side) / 2, (height - side) / 2, side, width, height);
    }

    /// <summary>As near to a place and size as the picture allows.</summary>
    public CropSquare With(int x, int y, int side)
    {
        side = Math.Clamp(side, MinSide, MaxSide);
        return this with { X = Math.Clamp(x, 0, PictureWidth - side), Y = Math.Clamp(y, 0, PictureHeight - side),
            Side = side };
    }

    /// <summary>Drags one corner to a point; the opposite one stays.</summary>
    public CropSquare WithCorner(bool isRight, bool isTop, int x, int y)
    {
        var (fixedX, fixedY) = (isRight ? X : X + Side, isTop ? Y : Y + Side);
        var room = Math.Min(isRight ? PictureWidth - fixedX : fixedX, isTop ? PictureHeight - fixedY : fixedY);
        var side = Math.Max(MinSide,
            Math.Min(room, Math.Max(isRight ? x - fixedX : fixedX - x, isTop ? y - fixedY : fixedY - y)));
        return With(isRight ? fixedX : fixedX - side, isTop ? fixedY : fixedY - side, side);
    }

    /// <summary>This part of the picture, a pixel for each unit of the side.</summary>
    public Pixels Cut(Pixels picture)
    {
        var cut = new Pixels(Side, Side);
        for (var y = 0; y < Side; y++)
            for (var x = 0; x < Side; x++)
                cut[x, y] = picture.Sample((X + x + 0.5f) / PictureWidth, (Y + y + 0.5f) / PictureHeight);
        return cut;
    }
}
