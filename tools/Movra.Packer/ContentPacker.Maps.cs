using System.Text.Json;
using System.Text.Json.Nodes;
using Movra.Packer.Maps;
using Movra.Packer.Steps;
using Movra.Packer.Tables;

namespace Movra.Packer;

// Maps: generates the world maps from their recipes and from the wonders in the packed tables.
public sealed partial class ContentPacker
{
    private IEnumerable<Action> MapsToPack()
    {
        var (recipes, tiles) = (Path.Combine(_content, "maps/maps.json"), Path.Combine(_content, "maps/tiles.json"));
        if (!File.Exists(recipes))
            yield break;
        var source = SourceJson.Read(recipes);
        var outlines = source.Root["outlines"].Deserialize<Dictionary<string, Dictionary<int, int[]>>>()!;
        foreach (var (name, settings) in source.Root["maps"].Deserialize<Dictionary<string,
            MapSettings>>(JsonOptions.Strict)!)
        {
            var wonders = PackedPathOf($"config/{settings.Wonders}.json");
            yield return () => _steps.RunSlow($"map {name}", key => key.AddFiles([recipes, tiles, wonders]), output =>
            {
                var landmarks = Landmark.Read(
                    JsonNode.Parse(File.ReadAllBytes(wonders))!.AsObject(),
                    (row, column) => CreateRowError(settings.Wonders, row, $"it needs a \"{column}\""));
                try
                {
                    var map = new MapLayers(settings, settings.Islands.SelectMany(group => outlines[group]), landmarks);
                    WriteMap(output, name, settings, map,
                        TableExpander.Expand(SourceJson.Read(tiles)).ToJsonString(JsonOptions.Compact));
                }
                catch (FormatException e)
                {
                    throw source.CreateErrorNear(name, e.Message);
                }

                if (settings.WondersAs is not null)
                    output.Write($"builtin/config/{settings.WondersAs}.json", File.ReadAllBytes(wonders));
            });
        }
    }

    private static void WriteMap(StepOutput output, string name, MapSettings settings, MapLayers map, string mapFile)
    {
        output.Write($"builtin/maps/{name}.bytes", MapFiles.PackForClient(map));
        output.Write($"server/maps/{name}.bytes", MapFiles.PackForServer(map, JsonNode.Parse(mapFile)!.AsObject()));
        var picture = new MapPicture(map, settings.Seed);
        output.Write($"builtin/texture/map/{name}.png", picture.Encode());
        if (settings.Table is not null)
            output.Write($"builtin/config/{settings.Table}.json", mapFile);
        if (settings.Grid is null)
            return;
        output.Write($"builtin/config/{settings.Grid}.bytes", map.Islands);
        foreach (var island in map.Islands.Distinct().Where(island => island != 0))
            output.Write($"builtin/texture/map/{name}_{island}.png", picture.Encode(island));
    }
}
