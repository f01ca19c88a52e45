namespace Movra.Game;

/// <summary>
/// A square section of a displayed picture. X and Y are measured from the picture's lower left corner.
/// </summary>
public readonly record struct CropSquare(int X, int Y, int Side, int PictureWidth, int PictureHeight)
{
    private const int PreferredMinSide = 76;

    public int MaxSide => Math.Min(PictureWidth, PictureHeight);
    public int MinSide => Math.Min(PreferredMinSide, MaxSide);

    /// <summary>
    /// Creates the largest centred square for a picture that is scaled down, if necessary, to fit a frame.
    /// </summary>
    public static CropSquare Fit(int width, int height, int frameWidth, int frameHeight)
    {
        var scale = Math.Min(1, Math.Min((float)frameWidth / width, (float)frameHeight / height));
        (width, height) = (Math.Max(1, (int)MathF.Round(width * scale)), Math.Max(1, (int)MathF.Round(height * scale)));
        var side = Math.Min(width, height);
        return new CropSquare((width - side) / 2, (height - side) / 2, side, width, height);
    }

    /// <summary>Returns the square with a new position and size, limited to the picture.</summary>
    public CropSquare With(int x, int y, int side)
    {
        side = Math.Clamp(side, MinSide, MaxSide);
        return this with { X = Math.Clamp(x, 0, PictureWidth - side), Y = Math.Clamp(y, 0, PictureHeight - side),
            Side = side };
    }

    /// <summary>
    /// Returns the square with one corner moved to a point, while the opposite corner stays in place.
    /// </summary>
    public CropSquare WithCorner(bool isRight, bool isTop, int x, int y)
    {
        var (fixedX, fixedY) = (isRight ? X : X + Side, isTop ? Y : Y + Side);
        var maxLength = Math.Min(isRight ? PictureWidth - fixedX : fixedX, isTop ? PictureHeight - fixedY : fixedY);
        var side = Math.Max(MinSide,
            Math.Min(maxLength, Math.Max(isRight ? x - fixedX : fixedX - x, isTop ? y - fixedY : fixedY - y)));
        return With(isRight ? fixedX : fixedX - side, isTop ? fixedY : fixedY - side, side);
    }

    /// <summary>Returns this section of the original picture, scaled to <see cref="Side"/> pixels.</summary>
    public Bitmap Crop(Bitmap picture)
    {
        var cropped = new Bitmap(Side, Side);
        for (var y = 0; y < Side; y++)
            for (var x = 0; x < Side; x++)
                cropped[x, y] = picture.Sample((X + x + 0.5f) / PictureWidth, (Y + y + 0.5f) / PictureHeight);
        return cropped;
    }
}
