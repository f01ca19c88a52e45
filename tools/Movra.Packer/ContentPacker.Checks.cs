using System.Text.Json.Nodes;
using Movra.Engine;
using Movra.Engine.Templates;
using Movra.Game;
using Movra.Packer.Checks;
using Movra.Packer.Tables;

namespace Movra.Packer;

// Checks: finds mistakes that would otherwise only show while the game is played.
public sealed partial class ContentPacker
{
    // Registers the game's components, because both baking and the checks read templates that use them.
    static ContentPacker() => ComponentTypes.AddAssembly(typeof(GlobalManager).Assembly);

    private void Check()
    {
        var templates = _files.CopiedFiles.Where(sources => sources.Key.EndsWith(".xml", StringComparison.Ordinal))
            .ToDictionary(sources => sources.Key, sources => sources.First());
        string[] referencedFiles = [PackedPathOf("atlases/index.json"), PackedPathOf("localization/English.json"),
            .. Files("sounds", "*.json")];
        _steps.Run("templates", key => key.AddFiles(templates.Values).AddFiles(referencedFiles)
            .AddText($"{typeof(GameHost).Module.ModuleVersionId} {typeof(GlobalManager).Module.ModuleVersionId}"), _ =>
        {
            var paths = templates.Keys.Where(t => t != Theme.File).Select(t => Path.ChangeExtension(t, null));
            var nameConflicts = templates.Where(t => t.Key.StartsWith("UI/parts/", StringComparison.Ordinal))
                .Select(t => t.Value)
                .Where(p => ComponentTypes.IsElementName(Path.GetFileNameWithoutExtension(p)))
                .Select(p => new ContentException(
                    p, 1,
                    $"<{Path.GetFileNameWithoutExtension(p)}> is an element of the engine: the part needs another name"));
            ThrowIfAny([.. nameConflicts,
                .. new TemplateChecker(_files, PackedPathOf(""), ReadKeys("localization/English.json")).Check(paths)]);
        });

        var sprites = ReadKeys("atlases/index.json").ToHashSet();
        var textKeys = ReadKeys("localization/English.json").ToHashSet();
        foreach (var (table, sources) in _tables)
        {
            var file = PackedPathOf($"config/{table}.json");
            _steps.Run($"names in {table}", key => key.AddFile(file).AddFiles(referencedFiles[..2]),
                _ => ThrowIfAny(TableChecker.Check(sources, file, sprites, textKeys)));
        }
        CheckSkills(textKeys);
    }

    private void CheckSkills(IReadOnlySet<string> textKeys)
    {
        var files = SkillChecker.Tables.Where(_tables.ContainsKey).ToDictionary(table => table,
            table => PackedPathOf($"config/{table}.json"));
        // Skips the check if there are neither skills nor effects. Also skips it if a table couldn't be packed, because
        // every reference to that table would count as a mistake.
        if (!files.Values.All(File.Exists) || !(files.ContainsKey("skill") || files.ContainsKey("effect")))
            return;
        _steps.Run("skills", key => key.AddFiles(files.Values).AddFile(PackedPathOf("localization/English.json"))
            .AddText($"{typeof(GlobalManager).Module.ModuleVersionId}"), _ =>
            ThrowIfAny([.. new SkillChecker(Read, textKeys).Check()
                .Select(error => CreateRowError(error.Table, error.Row, error.Error))]));

        JsonObject Read(string table) =>
            files.TryGetValue(table, out var file) ? JsonNode.Parse(File.ReadAllBytes(file))!.AsObject() : [];
    }

    private ContentException CreateRowError(string table, string row, string message)
    {
        var sources = _tables[table].ConvertAll(SourceJson.Read);
        return (sources.Find(source => source.Root.ContainsKey(row)) ?? sources[0])
            .CreateErrorNear(row, $"{table} \"{row}\": {message}");
    }

    private static void ThrowIfAny(IReadOnlyList<ContentException> errors)
    {
        if (errors.Count > 0)
            throw new AggregateException(errors);
    }

    private IEnumerable<string> ReadKeys(string file) =>
        File.Exists(PackedPathOf(file))
            ? JsonNode.Parse(File.ReadAllBytes(PackedPathOf(file)))!.AsObject().Select(m => m.Key)
            : [];

    private string PackedPathOf(string file) => Path.Combine(_output, "builtin", file);
}
