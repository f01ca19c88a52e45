/*
 * Checks that UIRenderHelper brings widget changes made during a camera's Culling event into the
 * image of that same frame. The box starts red and turns green in the event, so a late update
 * would leave red pixels.
 */
using Movra.Engine.Drawing;
using Movra.Engine.Tests.Drawing;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public class RenderHelperTests
{
    [WindowFact]
    public void A_camera_draws_changes_made_just_before_it_renders()
    {
        using var window = new WindowHost(new WindowOptions { Width = 64, Height = 96, IsHidden = true });
        var root = UIRoot.Create();
        var box = new SceneObject("box", root.Object).AddComponent<ColorBox>();
        (box.Width, box.Height, box.Color) = (2000, 2000, new Color(1, 0, 0));
        var camera = root.Camera!;
        camera.Object.SetParent(root.Object);
        camera.Target = new RenderTexture(32, 32);
        camera.Culling += () => box.Color = new Color(0, 1, 0);
        camera.Object.AddComponent<UIRenderHelper>();

        window.RunFrame(0);

        Assert.Equal("00FF00", camera.Target.ReadPixels()[16, 16].ToHex());
    }
}
