/*
 * Builds a fixed grid of sprites, each with a label as its child, and measures frames at rest,
 * with changing texts, and with texts and positions changing together. Fill creates the grid once
 * and records the widgets in two lists, through which the measured callbacks reach them by index.
 * The three measurements share the same widgets, so each starts from the state that the one before
 * it left.
 */
using System.Numerics;
using Movra.Engine;
using Movra.Engine.Drawing;
using Movra.Engine.Widgets;

namespace Movra.Benchmarks.Widgets;

/// <summary>
/// Measures a screen of 1,000 widgets in a real window. Half of them are texts, and up to 100 widgets change in each
/// frame.
/// </summary>
public static class WidgetBenchmarks
{
    /// <summary>
    /// 25 columns by 20 rows give 500 cells of two widgets each. Raising either number can push
    /// cells out of the 640 by 1024 window: the last cell now ends at 628 across and 1006 down.
    /// </summary>
    private const int Columns = 25;
    private const int Rows = 20;

    public static void Run()
    {
        if (!WindowHost.HasDisplay)
        {
            Console.WriteLine("widgets: no display");
            return;
        }
        using var window = new WindowHost(new WindowOptions { Width = 640, Height = 1024 });
        var labels = new List<Label>();
        var sprites = new List<Sprite>();
        Fill(UIRoot.Create(), labels, sprites);
        FrameBenchmark.Run(window, "widgets, idle", _ => { });
        FrameBenchmark.Run(window, "widgets, 50 texts change", frame =>
        {
            // The highest index used is 49 * 7 = 343, which must stay below the 500 labels. Frame
            // 0 writes 0 to 49 and frame 1 writes 50 to 99, so a label's text differs from one
            // frame to the next.
            for (var i = 0; i < 50; i++)
                labels[i * 7].Text = ((frame * 50 + i) % 1000).ToString();
        });
        FrameBenchmark.Run(window, "widgets, 50 texts change, 50 sprites move", frame =>
        {
            for (var i = 0; i < 50; i++)
            {
                labels[i * 7].Text = ((frame * 50 + i) % 1000).ToString();
                // Ten steps to the right are followed by ten to the left, so a sprite is back in
                // place after 20 frames and doesn't drift away. Its label is a child and moves
                // along.
                sprites[i * 9].Transform.LocalPosition += new Vector3(frame % 20 < 10 ? 1 : -1, 0, 0);
            }
        });
    }

    private static void Fill(UIRoot root, List<Label> labels, List<Sprite> sprites)
    {
        for (var i = 0; i < Columns * Rows; i++)
        {
            // Cell 26 falls in column 1 and row 1, which puts it at left 30 and top 60.
            var sprite = new SceneObject("cell", root.Object).AddComponent<Sprite>();
            sprite.Image = "btn_guanbianniu";
            (sprite.Width, sprite.Height, sprite.Left, sprite.Top) =
                (23, 46, i % Columns * 25 + 5, i / Columns * 50 + 10);
            sprites.Add(sprite);
            var label = new SceneObject("text", sprite.Object).AddComponent<Label>();
            (label.Text, label.FontSize, label.Center, label.Middle) = (i.ToString(), 12, 0, 0);
            labels.Add(label);
        }
    }
}
