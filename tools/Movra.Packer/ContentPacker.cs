using System.Text.Json;
using Movra.Packer.Art;
using Movra.Packer.Steps;

namespace Movra.Packer;

/// <summary>Turns the content folder into what programs and download servers use.</summary>
public sealed class ContentPacker(string content, string output)
{
    private readonly string _packages = Path.Combine(content, "node_modules");

    /// <summary>Packs what changed. The result tells the steps that ran and what was wrong.</summary>
    public StepCache Pack()
    {
        var steps = new StepCache(output);
        var fonts = JsonSerializer.Deserialize<SortedDictionary<string, string>>(File.ReadAllText(Path.Combine(content, "fonts.json")))!;
        PackFonts(steps, fonts);
        using (var tools = new ArtTools(_packages, fonts))
            PackArt(steps, tools);
        steps.Finish();
        return steps;
    }

    private void PackFonts(StepCache steps, SortedDictionary<string, string> fonts)
    {
        foreach (var (name, file) in fonts)
            steps.Run($"font {name}", key => key.Text(file).File(Versions), to => to.Write($"builtin/fonts/{name}.ttf", File.ReadAllBytes(Path.Combine(_packages, file))));
    }

    private void PackArt(StepCache steps, ArtTools tools)
    {
        var files = Files("art", "*.xml");
        foreach (var file in files)
        {
            var name = Path.GetFileNameWithoutExtension(file);
            steps.Run($"atlas {name}", key => key.File(file).File(Versions), to =>
            {
                var (png, description) = AtlasBuilder.Build(name, ArtFile.Read(file, tools));
                to.Write($"builtin/atlases/{name}.png", png);
                to.WriteJson($"builtin/atlases/{name}.json", description);
            });
        }

        var atlases = files.Select(f => Path.Combine(output, "builtin/atlases", Path.GetFileNameWithoutExtension(f) + ".json")).ToList();
        steps.Run("atlas index", key => key.Files(atlases), to => to.WriteJson("builtin/atlases/index.json", IndexSprites(atlases)));
    }

    private static SortedDictionary<string, string> IndexSprites(IEnumerable<string> atlases)
    {
        var index = new SortedDictionary<string, string>(StringComparer.Ordinal);
        foreach (var file in atlases.Where(File.Exists))
        {
            using var atlas = JsonDocument.Parse(File.ReadAllBytes(file));
            var name = Path.GetFileNameWithoutExtension(file);
            foreach (var sprite in atlas.RootElement.GetProperty("sprites").EnumerateObject())
                if (!index.TryAdd(sprite.Name, name))
                    throw new ContentFault(file, 1, $"the sprite \"{sprite.Name}\" is also in \"{index[sprite.Name]}\"");
        }

        return index;
    }

    // The versions of the fonts and icons stand for their bytes.
    private string Versions => Path.Combine(content, "package-lock.json");

    private List<string> Files(string folder, string pattern)
    {
        var path = Path.Combine(content, folder);
        return Directory.Exists(path) ? [.. Directory.EnumerateFiles(path, pattern, SearchOption.AllDirectories).Order(StringComparer.Ordinal)] : [];
    }
}
