using System.Text.Json.Nodes;
using Movra.Engine.Assets;
using Movra.Packer.Art;
using JsonArray = System.Text.Json.Nodes.JsonArray;

namespace Movra.Packer.Checks;

/// <summary>
/// Finds models that are cut off because their drawing is too small. The drawing's attribute "cut" allows this at the
/// left and right ("x") or at the top and bottom ("y").
/// </summary>
internal static class ClippingChecker
{
    // The number of opaque pixels that may touch an edge without being reported, such as the tip of a flagpole.
    private const int MaxCutPixels = 4;

    /// <param name="pageData">The JSON file of the atlas page, which lists its sprites.</param>
    public static IEnumerable<ContentException> Check(IEnumerable<Drawing> drawings, Bitmap page, JsonNode pageData)
    {
        foreach (var drawing in drawings.Where(d => d.Element.Name.LocalName == "model"))
        {
            // Skips drawings whose sprites are on another page of the atlas.
            if (pageData["sprites"]![drawing.Names[0]] is not { } sprite)
                continue;
            var (w, h) = (Number("w"), Number("h"));
            var (x, y) = (Number("x"), page.Height - Number("y") - h);
            // The pads at the left, bottom, right and top.
            int[] pad = sprite["pad"] is JsonArray pads ? [.. pads.Select(static p => (int)p!)] : [0, 0, 0, 0];
            var allowedAxes = (string?)drawing.Element.Attribute("cut") ?? "";
            var isCut = !allowedAxes.Contains('x')
                    && (IsCutAt(pad[0], x - pad[0], y, 1, h) || IsCutAt(pad[2], x + w - 1 + pad[2], y, 1, h))
                || !allowedAxes.Contains('y')
                    && (IsCutAt(pad[1], x, y - pad[1], w, 1) || IsCutAt(pad[3], x, y + h - 1 + pad[3], w, 1));
            if (isCut)
                yield return ContentException.At(drawing.Element,
                    $"\"{drawing.Names[0]}\" is cut off: the drawing is too small for the model");

            int Number(string name) => (int)sprite[name]!;
        }

        bool IsCutAt(int padding, int x, int y, int width, int height) =>
            padding <= 0
            && page.Crop(x, y, width, height).Rgba.Chunk(4).Count(static pixel => pixel[3] == 255) > MaxCutPixels;
    }
}
