namespace Movra.Game;

/// <summary>The pictures that both puzzles cut into pieces.</summary>
internal static class PuzzlePictures
{
    public static Texture? Still(object id) => ResourceManager.LoadTexture($"texture/puzzle/{id}");

    /// <summary>Shows a cell of a board that is filled by the middle of a texture, without stretching it.</summary>
    /// <param name="cell">Counted along the rows, from the lower left.</param>
    public static void ShowPiece(this Picture piece, Texture? texture, int cell = 0, int columns = 1, int rows = 1)
    {
        var board = (float)piece.Width * columns / (piece.Height * rows);
        var whole = texture is null ? 1 : (float)texture.Width / texture.Height;
        var (width, height) = (Math.Min(1, board / whole), Math.Min(1, whole / board));
        piece.Texture = texture;
        piece.Uv = new Rect(
            (1 - width) / 2 + width * (cell % columns) / columns, (1 - height) / 2 + height * (cell / columns) / rows,
            width / columns, height / rows);
    }
}
