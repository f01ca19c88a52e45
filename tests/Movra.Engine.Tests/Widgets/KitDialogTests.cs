using Movra.Engine.Assets;
using Movra.Engine.Drawing;
using Movra.Engine.Tests.Drawing;
using Movra.Engine.Widgets;

namespace Movra.Engine.Tests.Widgets;

/// <summary>
/// Tests that a dialog made of kit parts looks as designed. This involves the packed atlas, templates, layout and text.
/// </summary>
public sealed class KitDialogTests : WindowTest
{
    [WindowFact]
    public void A_dialog_of_kit_parts_looks_as_designed()
    {
        using var window = new WindowHost(new WindowOptions { IsHidden = true });
        var root = UIRoot.Create();
        var checkpoint = AssetStore.Current.MissingAssets.Mark();
        AssetStore.Current.Load<Template>("UI/samples/Window")!.Instantiate(root.Object);
        window.Step(0.02f);
        window.Step(0.02f);

        var picture = window.TakeScreenshot();
        Assert.Empty(AssetStore.Current.MissingAssets.Since(checkpoint));
        foreach (var (what, x, y, colour) in new[]
        {
            ("plaque", 160, 102, "B04433"), ("orange button", 70, 860, "EB9931"), ("green button", 350, 860, "5CA743"),
            ("parchment", 560, 600, "F0E1BE"), ("frame", 320, 920, "1B2242"),
            ("gold around the close button", 596, 85, "FDDF9B"),
        })
        {
            Assert.True(Color.TryParseHex(colour, out var expected));
            var shown = picture[x, window.Game.Application.ScreenHeight - 1 - y];
            Assert.True(
                Math.Abs(shown.R - expected.R) + Math.Abs(shown.G - expected.G)
                    + Math.Abs(shown.B - expected.B) < 0.15f,
                $"{what} is {shown.ToHex()}");
        }
    }
}
