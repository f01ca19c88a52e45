using System.Collections.Concurrent;
using System.Text.Json;
using System.Text.RegularExpressions;
using Movra.Engine;
using Movra.Engine.Assets;
using Movra.Packer.Art;
using Movra.Packer.Bundles;
using Movra.Packer.Checks;
using Movra.Packer.Steps;

namespace Movra.Packer;

/// <summary>Packs the content folder into the files that the programs and download servers use.</summary>
public sealed partial class ContentPacker
{
    /// <summary>
    /// The number of art files that are packed in parallel. Just as many sounds and maps are packed at the same time. A
    /// single art file can't keep all processors busy, and too many would need too much memory.
    /// </summary>
    private const int MaxParallelFiles = 3;

    /// <summary>
    /// Limits how many large pictures are drawn at once. A picture that fills the window takes half a gigabyte of
    /// memory, and its models are drawn on all processors anyway.
    /// </summary>
    private static readonly ParallelOptions s_pictureOptions = new() { MaxDegreeOfParallelism = 3 };

    private readonly string _content;
    private readonly string _output;
    private readonly string _packages;
    private readonly ContentFiles _files;
    private readonly BundleList _bundles;
    private readonly StepRunner _steps;
    private readonly BakeCache _bakeCache;

    public ContentPacker(string content, string output, string bakeFolder)
    {
        _bakeCache = new BakeCache(bakeFolder);
        _content = content;
        _output = output;
        _packages = Path.Combine(content, "node_modules");
        _files = new ContentFiles(content);
        _bundles = new BundleList(Path.Combine(content, "bundles.json"));
        _steps =
            new StepRunner(output, _bundles.OutputPathOf, _bundles.SourceText) { SharedCache = _bakeCache.StepCache };
    }

    /// <summary>
    /// Packs what has changed. The returned object lists the steps that ran and the mistakes that were found.
    /// </summary>
    public StepRunner Pack()
    {
        try
        {
            PackAll();
        }
        catch (Exception e) when (ContentException.FindIn(e) is { Count: > 0 } errors)
        {
            // Packing stops early if a file can't be read at all. The next run packs the rest.
            _steps.Errors.AddRange(errors);
        }
        return _steps;
    }

    private void PackAll()
    {
        CopyFolders();
        var fonts = ReadFonts();
        PackFonts(fonts);
        PackTables();
        using (var resources = new ArtResources(_packages, fonts, PackedPathOf(""), _bakeCache))
            Parallel.Invoke(
                () =>
                    RunInParallel(Files("art", "*.xml").Select<string, Action>(file => () => PackArt(file, resources))),
                () => RunInParallel(SoundsToPack().Concat(MapsToPack())));
        IndexAtlases();
        PackTexts();
        PackDownloads();
        Check();
        _steps.Finish();
    }

    private static void RunInParallel(IEnumerable<Action> actions) => Parallel.ForEach(
        Partitioner.Create(actions, EnumerablePartitionerOptions.NoBuffering),
        new ParallelOptions { MaxDegreeOfParallelism = MaxParallelFiles },
        static pack => pack());

    private void CopyFolders()
    {
        foreach (var folder in _files.CopiedFiles.GroupBy(sources => Path.GetDirectoryName(sources.Key)))
            _steps.Run($"copy {folder.Key}", key => key.AddFiles(folder.SelectMany(sources => sources)), output =>
            {
                foreach (var sources in folder)
                    output.Write("builtin/" + sources.Key, File.ReadAllBytes(sources.First()));
                ThrowIfAny([.. folder.SelectMany(sources => sources.Skip(1).Select(duplicate =>
                    new ContentException(duplicate, 1,
                        $"\"{sources.Key}\" is also made from {_files.RelativePathOf(sources.First())}")))]);
            });
    }

    private SortedDictionary<string, string> ReadFonts()
    {
        var file = Path.Combine(_content, "fonts.json");
        return File.Exists(file)
            ? JsonSerializer.Deserialize<SortedDictionary<string, string>>(File.ReadAllText(file))!
            : [];
    }

    private void PackFonts(SortedDictionary<string, string> fonts)
    {
        foreach (var (name, file) in fonts)
            _steps.Run($"font {name}", key => key.AddText(file).AddFile(PackageVersionsFile),
                output => output.Write($"builtin/fonts/{name}.ttf", File.ReadAllBytes(Path.Combine(_packages, file))));
    }

    private void PackArt(string file, ArtResources resources)
    {
        var name = Path.GetFileNameWithoutExtension(file);
        if (ArtFile.Load(file).Name.LocalName == "pictures")
        {
            _steps.RunSlow($"pictures {name}", key =>
                key.AddFile(file).AddFile(PackageVersionsFile).AddFiles(ModelsOf(file)), output =>
            {
                var drawings = ReadArt(file, resources);
                var pictures = new byte[drawings.Count][];
                Parallel.For(0, pictures.Length, s_pictureOptions, i =>
                    pictures[i] = drawings[i].RenderPng(AtlasBuilder.Scale));
                foreach (var (drawing, png) in drawings.Zip(pictures))
                    foreach (var path in drawing.Names)
                        output.Write($"builtin/{path}.png", png);
            });
            return;
        }

        _steps.RunSlow($"atlas {name}", key =>
            key.AddFile(file).AddFile(PackageVersionsFile).AddFiles(ModelsOf(file)), output =>
        {
            var drawings = ReadArt(file, resources);
            var errors = new List<ContentException>();
            foreach (var (page, picture, description) in AtlasBuilder.Build(name, drawings))
            {
                errors.AddRange(ClippingChecker.Check(drawings, picture, JsonSerializer.SerializeToNode(description)!));
                output.Write($"builtin/atlases/{page}{PackedPicture.Extension}", PackedPicture.Pack(picture));
                output.WriteJson($"builtin/atlases/{page}.json", description);
            }
            ThrowIfAny(errors);
        });
    }

    /// <summary>
    /// Reads one art file at a time, because the models in it are built in a running game, and only one game can run at
    /// a time.
    /// </summary>
    private static IReadOnlyList<Drawing> ReadArt(string file, ArtResources resources)
    {
        lock (resources)
        {
            // Frees the pictures of earlier files, which would otherwise take up to ten gigabytes.
            GC.Collect();
            var drawings = ArtFile.Read(file, resources);
            // Destroys the objects of the models, which a game normally does at the end of a frame. No frame runs here.
            if (GameHost.IsRunning)
                GameHost.Current.DestroyDueObjects();
            return drawings;
        }
    }

    private void IndexAtlases()
    {
        var atlases = _steps.Files.Where(f =>
            f.StartsWith("builtin/atlases/", StringComparison.Ordinal) && Path.GetExtension(f) == ".json")
            .Select(f => Path.Combine(_output, f)).ToList();
        _steps.Run("atlas index", key => key.AddFiles(atlases),
            output => output.WriteJson("builtin/atlases/index.json", IndexSprites(atlases)));
    }

    /// <summary>
    /// Returns the template files of all models that a file uses, directly or through other models. A name with a
    /// placeholder, such as "models/ship{0}", stands for all models that begin with "models/ship".
    /// </summary>
    private SortedSet<string> ModelsOf(string file, SortedSet<string>? found = null)
    {
        found ??= new(StringComparer.Ordinal);
        foreach (var name in ModelNameRegex().Matches(File.ReadAllText(file)).Select(m => m.Value).Distinct())
        {
            var models = name is [.. var start, '{']
                ? _files.CopiedFiles.Where(sources => sources.Key.StartsWith(start, StringComparison.Ordinal))
                    .SelectMany(sources => sources)
                : _files.CopiedFiles[name + ".xml"];
            foreach (var model in models.Where(found.Add))
                ModelsOf(model, found);
        }
        return found;
    }

    [GeneratedRegex(@"models/[\w/-]*\{?")]
    private static partial Regex ModelNameRegex();

    private static SortedDictionary<string, string> IndexSprites(IEnumerable<string> atlases)
    {
        var index = new SortedDictionary<string, string>(StringComparer.Ordinal);
        foreach (var file in atlases.Where(File.Exists))
        {
            using var atlas = JsonDocument.Parse(File.ReadAllBytes(file));
            var name = "atlases/" + Path.GetFileNameWithoutExtension(file);
            foreach (var sprite in atlas.RootElement.GetProperty("sprites").EnumerateObject())
                if (!index.TryAdd(sprite.Name, name))
                    throw new ContentException(file, 1,
                        $"the sprite \"{sprite.Name}\" is also in \"{index[sprite.Name]}\"");
        }

        return index;
    }

    // The list of package versions. The fonts and icons can only change when a version does.
    private string PackageVersionsFile => Path.Combine(_content, "package-lock.json");

    private List<string> Files(string folder, string pattern) => _files.FindFiles(folder, pattern);
}
