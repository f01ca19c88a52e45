/*
 * Times three ways to get the same screen: parsing its XML, instantiating the parsed template and
 * cloning an existing instance. The screen is a panel of 50 cells, and CellSource supplies the XML
 * behind the cell tag from memory, so no file is read for it.
 */
using Movra.Engine;
using Movra.Engine.Assets;

namespace Movra.Benchmarks.Engine;

/// <summary>Measures how long it takes to parse, create and copy a screen of 300 widgets.</summary>
public static class TemplateBenchmarks
{
    /// <summary>
    /// Each cell has six widgets: the button, two sprites, the label, the row and its star. The 50
    /// cells therefore make the 300 widgets in the printed names.
    /// </summary>
    private const string Cell = """
        <template text="">
          <button width="104" height="104">
            <sprite name="Icon" left="6" right="6" top="6" bottom="6"/>
            <sprite name="selected" active="false" left="-2" right="-2" top="-2" bottom="-2"/>
            <label name="Lbl" fontSize="20" color="FFCC00" text="{text}" right="8" bottom="2"/>
            <row name="stars"><sprite name="star"/></row>
          </button>
        </template>
        """;

    public static void Run()
    {
        using var host = new GameHost();
        var library = AssetStore.Current.Templates;
        // The source has to be mounted before the first Parse, which needs the definition of the
        // cell.
        AssetStore.Current.Mount(new CellSource());
        var screen =
            $"<panel>{string.Concat(Enumerable.Range(0, 50).Select(i => $"<cell name=\"{i}\" text=\"{i}\"/>"))}</panel>";
        var template = library.Parse("UI/Bag", screen, []);

        Benchmark.PrintShortestTime("reading a screen of 300 widgets", () => library.Parse("UI/Bag", screen, []));
        // Shared by the actions below: one stores the new object here and the other destroys it.
        SceneObject? instance = null;
        Benchmark.PrintShortestTime(
            "making a screen of 300 widgets", () => instance = template.Instantiate(), () =>
                EngineObject.DestroyNow(instance));
        var original = template.Instantiate();
        Benchmark.PrintShortestTime(
            "copying a screen of 300 widgets", () => instance = original.Clone(), () =>
                EngineObject.DestroyNow(instance));
    }

    private sealed class CellSource : IAssetSource
    {
        public byte[]? Read(string file) =>
            file == "UI/parts/cell.xml" ? System.Text.Encoding.UTF8.GetBytes(Cell) : null;
    }
}
