using System.Text.Json;
using System.Text.Json.Nodes;
using Movra.Game;
using Movra.Packer.Bundles;
using Movra.Packer.Sounds;
using Movra.Packer.Tables;

namespace Movra.Packer;

// Data: packs sounds, tables and texts, and writes the files of a download server.
public sealed partial class ContentPacker
{
    // The name of the platform in the paths of the desktop program's downloads.
    private const string Platform = "StandaloneWindows64";

    /// <summary>The client's version, which is part of the paths of its downloads.</summary>
    private static readonly string s_version = VersionNo.core_version_string;

    private readonly SortedDictionary<string, List<string>> _tables = new(StringComparer.Ordinal);
    private readonly List<string> _languages = [];

    private IEnumerable<Action> SoundsToPack() => Files("sounds", "*.json").Select(SourceJson.Read)
        .SelectMany(source => source.Root.Select<KeyValuePair<string, JsonNode?>, Action>(
            sound => () => PackSound(source, sound.Key, sound.Value)));

    private void PackSound(SourceJson source, string names, JsonNode? recipe) =>
        _steps.RunSlow($"sound {names}", key => key.AddText(recipe!.ToJsonString()), output =>
        {
            try
            {
                var wave = Synthesiser.Render(recipe.Deserialize<SoundDefinition>(JsonOptions.Strict)!);
                foreach (var path in NameList.Read(names))
                    output.Write($"builtin/{path}.wav", wave);
            }
            catch (Exception e) when (e is JsonException or FormatException)
            {
                throw source.CreateErrorNear(names, $"the sound can't be generated: {e.Message}");
            }
        });

    private void PackTables()
    {
        foreach (var table in Files("tables", "*.json").GroupBy(_files.PackedPathOf))
        {
            var name = Path.GetFileNameWithoutExtension(table.Key);
            var isServerTable = table.Key.StartsWith("tables/server/", StringComparison.Ordinal);
            var packed = isServerTable ? $"server/{name}.json" : $"builtin/config/{name}.json";
            // Puts the table's main file first, so that its rows keep their order when the file of a feature adds rows.
            var files = table.OrderBy(file => _files.RelativePathOf(file) != table.Key).ToList();
            if (!isServerTable)
                _tables[name] = files;
            _steps.Run(isServerTable ? $"server table {name}" : $"table {name}", key => key.AddFiles(files),
                output => output.Write(packed,
                    TableExpander.Merge(files.Select(SourceJson.Read)).ToJsonString(JsonOptions.Compact)));
        }
    }

    private void PackTexts()
    {
        var languagesFile = Path.Combine(_content, "languages.json");
        if (!File.Exists(languagesFile))
            return;
        _languages.AddRange(JsonSerializer.Deserialize<string[]>(File.ReadAllText(languagesFile))!);
        var files = Files("texts", "*.json");
        _steps.Run("texts", key => key.AddFile(languagesFile).AddFiles(files), output =>
        {
            foreach (var (language, texts) in TextTables.Read(_languages, files))
                output.Write($"builtin/localization/{language}.json", texts.ToJsonString(JsonOptions.Compact));
        });
    }

    private void PackDownloads()
    {
        var tables =
            _tables.Keys.Select(t => (t + ".json", Path.Combine(_output, $"builtin/config/{t}.json"))).ToList();
        var texts = _languages.Select(l => (l, Path.Combine(_output, $"builtin/localization/{l}.json"))).ToList();
        string[] startupFiles = ["client.json", "server.json", "notice.txt"];
        var assets = _steps.Files
            .Where(f => f.StartsWith(BundleList.Folder, StringComparison.Ordinal))
            .Select(f => Path.Combine(_output, f)).ToList();
        var inputFiles =
            tables.Concat(texts).Select(f => f.Item2).Concat(startupFiles.Select(s => Path.Combine(_content, s)))
            .Concat(assets);
        _steps.Run("downloads", key => key.AddFiles(inputFiles).AddText(s_version), output =>
        {
            var bundles =
                new List<BundleFile> { BundleFile.Pack("script", ".zip", tables.Where(t => File.Exists(t.Item2))) };
            foreach (var (language, file) in texts.Where(t => File.Exists(t.Item2)))
                bundles.Add(BundleFile.Pack(language, ".zip", [(language + ".json", file)]));
            foreach (var name in _bundles.Names)
            {
                var root = Path.Combine(_output, BundleList.Folder, name);
                var files = assets.Where(f => f.StartsWith(root + "/", StringComparison.Ordinal));
                bundles.Add(BundleFile.Pack(name, ".bundle", files.Select(f => (f[(root.Length + 1)..], f))));
            }

            foreach (var bundle in bundles)
                output.Write($"download/{Platform}/bundles/{bundle.File}", bundle.Bytes);

            var index = bundles.SelectMany(b => b.Keys.Select(k => KeyValuePair.Create(k, b.Name))).ToDictionary();
            var records = bundles.ToDictionary(
                b => b.Name,
                b => new { file = b.File, hash = b.Hash, size = b.Bytes.Length, deps_bundle = Array.Empty<string>() });
            output.WriteJson($"download/{Platform}/{s_version}/{s_version}_update.json",
                new { index, bundles = new { } });
            output.WriteJson($"download/{Platform}/{s_version}/{s_version}_bundle.json",
                new { index = new { }, bundles = records });

            // Lists the bundles that ship with the program, so that clients only download them when the server has
            // newer ones.
            var client = ReadStartupFile("client.json");
            client["bundles"] = new JsonObject(bundles.Where(b => !_bundles.Names.Contains(b.Name))
                .Select(b => KeyValuePair.Create(b.Name, (JsonNode?)new JsonObject { ["hash"] = b.Hash })));
            output.WriteJson("builtin/client.json", client);
            output.WriteJson("builtin/server.json", ReadStartupFile("server.json"));
            output.WriteJson($"download/{s_version}/server.json", ReadStartupFile("server.json"));
            if (File.Exists(Path.Combine(_content, "notice.txt")))
                output.Write($"download/{s_version}/notice.txt",
                    File.ReadAllBytes(Path.Combine(_content, "notice.txt")));
        });
    }

    private JsonObject ReadStartupFile(string name) =>
        Path.Combine(_content, name) is var file && File.Exists(file) ? SourceJson.Read(file).Root : [];
}
