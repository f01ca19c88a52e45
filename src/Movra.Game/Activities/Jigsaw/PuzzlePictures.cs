namespace Movra.Game;

/// <summary>The pictures that the jigsaw and the swap puzzle cut into pieces.</summary>
internal static class PuzzlePictures
{
    public static Texture? LoadPicture(object id) => ResourceManager.LoadTexture($"texture/puzzle/{id}");

    /// <summary>
    /// Shows one piece of a texture that is cut into columns and rows. The texture is cropped to the board's shape, not
    /// stretched.
    /// </summary>
    /// <param name="cell">The index of the piece, counted row by row from the lower left.</param>
    public static void ShowPiece(this Picture piece, Texture? texture, int cell = 0, int columns = 1, int rows = 1)
    {
        var boardAspect = (float)piece.Width * columns / (piece.Height * rows);
        var textureAspect = texture is null ? 1 : (float)texture.Width / texture.Height;
        var (width, height) = (Math.Min(1, boardAspect / textureAspect), Math.Min(1, textureAspect / boardAspect));
        piece.Texture = texture;
        piece.Uv = new Rect(
            (1 - width) / 2 + width * (cell % columns) / columns, (1 - height) / 2 + height * (cell / columns) / rows,
            width / columns, height / rows);
    }
}
