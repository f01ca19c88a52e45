using System.Text.Json.Nodes;
using Movra.Engine.Assets;
using Movra.Packer.Art;
using JsonArray = System.Text.Json.Nodes.JsonArray;

namespace Movra.Packer.Checks;

/// <summary>Finds models that end in a straight line because their size is too small. Where it is meant, "cut" says so.</summary>
internal static class ClippingChecker
{
    // Nobody sees that a tip ends there.
    private const int Tip = 4;

    /// <param name="description">What the page of the atlas says of its sprites.</param>
    public static IEnumerable<ContentException> Check(IEnumerable<Drawing> drawings, Pixels page, JsonNode description)
    {
        foreach (var drawing in drawings.Where(d => d.Element.Name.LocalName == "model"))
        {
            // It lies on another page.
            if (description["sprites"]![drawing.Names[0]] is not { } sprite)
                continue;
            var (w, h) = (Number("w"), Number("h"));
            var (x, y) = (Number("x"), page.Height - Number("y") - h);
            int[] pad = sprite["pad"] is JsonArray pads ? [.. pads.Select(static p => (int)p!)] : [0, 0, 0, 0];
            var cut = (string?)drawing.Element.Attribute("cut") ?? "";
            var isCut = !cut.Contains('x') && (Ends(pad[0], x - pad[0], y, 1, h) || Ends(pad[2], x + w - 1 + pad[2], y, 1, h))
                || !cut.Contains('y') && (Ends(pad[1], x, y - pad[1], w, 1) || Ends(pad[3], x, y + h - 1 + pad[3], w, 1));
            if (isCut)
                yield return ContentException.At(drawing.Element, $"\"{drawing.Names[0]}\" is cut off: its size is too small for the model");

            int Number(string name) => (int)sprite[name]!;
        }

        bool Ends(int free, int x, int y, int width, int height) =>
            free <= 0 && page.Crop(x, y, width, height).Rgba.Chunk(4).Count(static pixel => pixel[3] == 255) > Tip;
    }
}
