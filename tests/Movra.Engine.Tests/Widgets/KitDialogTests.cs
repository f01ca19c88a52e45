/*
 * Renders the sample window template in a hidden window and compares single pixels of the
 * screenshot with the designed colours. Missing assets are checked before the pixels, so that an
 * absent texture is reported as such and not as a wrong colour.
 */
using Movra.Engine.Assets;
using Movra.Engine.Drawing;
using Movra.Engine.Tests.Drawing;
using Movra.Engine.Widgets;

namespace Movra.Engine.Tests.Widgets;

/// <summary>
/// Tests a dialog that consists of the standard UI templates, with its real textures, layout and texts.
/// </summary>
public sealed class KitDialogTests : WindowTest
{
    [WindowFact]
    public void A_dialog_made_of_the_standard_templates_has_the_designed_colours()
    {
        using var window = new WindowHost(new WindowOptions { IsHidden = true });
        var root = UIRoot.Create();
        // Marked before the template is loaded, so that only assets missed from here on count.
        var checkpoint = AssetStore.Current.MissingAssets.Mark();
        AssetStore.Current.Load<Template>("UI/samples/Window")!.Instantiate(root.Object);
        window.RunFrame(0.02f);
        window.RunFrame(0.02f);

        var screenshot = window.TakeScreenshot();
        Assert.Empty(AssetStore.Current.MissingAssets.Since(checkpoint));
        foreach (var (name, x, y, expectedHex) in new[]
        {
            ("plaque", 160, 102, "B04433"), ("orange button", 70, 860, "EB9931"), ("green button", 350, 860, "5CA743"),
            ("parchment", 560, 600, "F0E1BE"), ("frame", 320, 920, "1B2242"),
            ("gold around the close button", 596, 85, "FDDF9B"),
        })
        {
            Assert.True(Color.TryParseHex(expectedHex, out var expected));
            // The table counts y from the top but the screenshot from the bottom, so y 102 becomes
            // the screen height minus 103.
            var actual = screenshot[x, window.Game.Application.ScreenHeight - 1 - y];
            // The three channels share one tolerance, so one of them may be off by almost 0.15
            // only if the others match.
            Assert.True(
                Math.Abs(actual.R - expected.R) + Math.Abs(actual.G - expected.G)
                    + Math.Abs(actual.B - expected.B) < 0.15f,
                $"{name} is {actual.ToHex()}");
        }
    }
}
