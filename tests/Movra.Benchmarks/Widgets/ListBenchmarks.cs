/*
 * Times three ways of showing rows, an XScrollList and an XList inside a column or a plain widget,
 * all built from one template and the same row element. Run opens a window, instantiates the
 * template and first times filling the two simple lists with 50 and 200 rows. It then fills the
 * scrolling list, and the frame measurements after that rely on those rows still being there.
 * Without a display it prints a line and returns before creating anything.
 */
using System.Numerics;
using Movra.Engine.Assets;
using Movra.Engine.Drawing;
using Movra.Engine.Templates;
using Movra.Engine.Widgets;
using Movra.Game;

namespace Movra.Benchmarks.Widgets;

/// <summary>
/// Measures lists in a real window. Even with 10,000 rows, a frame must take much less than 16 ms to reach 60 frames
/// per second.
/// </summary>
public static class ListBenchmarks
{
    /// <summary>
    /// The inactive "row" entry is the pattern that each list names in its element attribute. The
    /// names "in column" and "in widget" are looked up by Run, so they must stay in step with the
    /// container names there.
    /// </summary>
    private const string Screen = """
        <template>
          <widget width="600" height="900">
            <entry name="row" active="false" icon="item_gold"><item icon="item_gold" quality="lv" count="3"/></entry>
            <scroll left="0" right="0" top="0" bottom="0">
              <widget name="list" left="0" top="0"><XScrollList element="row" m_columns="1" y_padding="6"/></widget>
            </scroll>
            <scroll left="0" right="0" top="0" height="300">
              <column name="in column" left="0" top="0"><XList element="row"/></column>
            </scroll>
            <scroll left="0" right="0" top="0" height="300">
              <widget name="in widget" left="0" top="0"><XList element="row" m_columns="1"/></widget>
            </scroll>
          </widget>
        </template>
        """;

    public static void Run()
    {
        if (!WindowHost.HasDisplay)
        {
            Console.WriteLine("lists: no display");
            return;
        }
        using var window = new WindowHost(new WindowOptions { Width = 640, Height = 1024 });
        // The template names component classes such as XScrollList and XList, so their assembly is
        // added before the template is parsed.
        ComponentTypes.AddAssembly(typeof(XScrollList).Assembly);
        var root = UIRoot.Create();
        var screen = AssetStore.Current.Templates.Parse("UI/list", Screen, []).Instantiate(root.Object);
        var list = screen.NeedInChildren<XScrollList>();
        var scrollView = screen.NeedInChildren<ScrollView>();
        list.SetUpdateItemCallback(static (index, ui, _) => ui.GetWidget<Label>("name").Text = $"Lord number {index}");
        foreach (var (container, rows) in new[] { ("column", 50), ("column", 200), ("widget", 50), ("widget", 200) })
        {
            // "column" becomes "in column", the name of the template's element that holds the
            // XList.
            var simpleList = screen.Need("in " + container).Need<XList>();
            Benchmark.PrintShortestTime($"{rows} rows in a {container}", () => simpleList.Resize(rows), () =>
            {
                // Empties the list again, so that the next Resize has to build all its rows
                // instead of finding them present.
                simpleList.Clear();
                window.RunFrame(1 / 60f);
            });
        }
        Benchmark.PrintShortestTime("list of 10,000 rows, filled", () => list.Resize(10_000));
        FrameBenchmark.Run(window, "list of 10,000 rows, idle", static _ => { });
        // The viewport is 900 high, so 25 per frame takes 36 frames to pass it, while the 300 of
        // the next measurement takes only 3 and replaces far more rows per frame.
        FrameBenchmark.Run(
            window, "list of 10,000 rows, dragged", _ => scrollView.ScrollBy(new Vector2(0, 25), instant: true));
        FrameBenchmark.Run(
            window, "list of 10,000 rows, thrown", _ => scrollView.ScrollBy(new Vector2(0, 300), instant: true));
    }
}
