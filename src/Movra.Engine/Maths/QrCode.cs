using System.Collections;
using Movra.Engine.Assets;
using QRCoder;

namespace Movra.Engine;

/// <summary>A text as a QR code with the lowest level of error correction.</summary>
public sealed class QrCode
{
    private const int QuietZoneModules = 4;

    private readonly List<BitArray> _rows;
    private readonly int _skippedBorder;

    private QrCode(List<BitArray> rows, int skippedBorder) => (_rows, _skippedBorder) = (rows, skippedBorder);

    /// <summary>Number of modules (squares) on each side.</summary>
    public int Size => _rows.Count - 2 * _skippedBorder;

    /// <summary>Whether a module is dark. Row 0 is at the top.</summary>
    public bool this[int row, int column] => _rows[row + _skippedBorder][column + _skippedBorder];

    /// <param name="quietZone">Whether to add the light border that scanners need on a dark background.</param>
    public static QrCode Create(string text, bool quietZone = false) =>
        new(QRCodeGenerator.GenerateQrCode(text, QRCodeGenerator.ECCLevel.L).ModuleMatrix,
            quietZone ? 0 : QuietZoneModules);

    public Bitmap ToBitmap(int pixelsPerModule)
    {
        var side = Size * pixelsPerModule;
        var pixels = new Bitmap(side, side);
        for (var y = 0; y < side; y++)
            for (var x = 0; x < side; x++)
                pixels[x, y] = this[Size - 1 - y / pixelsPerModule, x / pixelsPerModule] ? Color.Black : Color.White;
        return pixels;
    }
}
