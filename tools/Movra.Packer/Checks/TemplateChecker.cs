using Movra.Engine;
using Movra.Engine.Assets;
using Movra.Engine.Templates;
using Movra.Engine.Widgets;
using Movra.Game;

namespace Movra.Packer.Checks;

/// <summary>
/// Loads and instantiates every packed template as the game would, without a window, and collects the mistakes.
/// </summary>
public sealed class TemplateChecker
{
    private readonly ContentFiles _source;
    private readonly string _packed;
    private readonly HashSet<string> _texts;
    private readonly ThreadLocal<string> _currentFile = new(static () => Theme.File);
    private readonly HashSet<(string, int, string)> _reported = [];
    private readonly List<ContentException> _faults = [];
    private readonly ChildChecker _children = new();

    /// <param name="source">The content folder, whose files the mistakes are reported for.</param>
    /// <param name="packed">The folder of the packed content.</param>
    /// <param name="texts">The keys of the game's texts.</param>
    public TemplateChecker(ContentFiles source, string packed, IEnumerable<string> texts)
    {
        _source = source;
        _packed = packed;
        _texts = [.. texts];
    }

    public IReadOnlyList<ContentException> Check(IEnumerable<string> templates)
    {
        using var host = new GameHost(new HostOptions { ContentFolder = _packed });
        var store = AssetStore.Current;
        store.Templates.CheckSetting = (setting, text) => Inspect(store, setting, text);
        Log.Written += OnLogged;
        try
        {
            _ = store.Templates.Theme;
            // Templates are read on several threads, because that takes most of the time. They are instantiated and
            // checked on this one, because a game uses a single thread.
            foreach (var (file, template, issues) in templates.AsParallel().AsOrdered().Select(Read))
            {
                _currentFile.Value = file;
                foreach (var issue in issues)
                    AddIssue(file, issue);
                if (template == null || issues.Count > 0)
                    continue;
                var made = template.Instantiate();
                CheckChildren(file, made);
                EngineObject.Destroy(made);
            }
        }
        finally
        {
            Log.Written -= OnLogged;
        }

        return _faults;

        (string File, Template? Template, List<TemplateIssue> Issues) Read(string path)
        {
            _currentFile.Value = path + ".xml";
            var issues = new List<TemplateIssue>();
            return (path + ".xml", store.Templates.Read(path, issues), issues);
        }

        void OnLogged(LogKind kind, string text)
        {
            if (kind is LogKind.Error or LogKind.Exception)
                Add(_currentFile.Value!, 1, text.Split('\n')[0]);
        }
    }

    private string? Inspect(AssetStore store, ComponentSettings.Setting setting, string text)
    {
        if (text.Length == 0)
            return null;
        if (setting.Type == typeof(string) && text[0] == '@')
            return _texts.Contains(text[1..]) ? null : $"there is no text \"{text}\"";
        return setting.NamedContent switch
        {
            ContentKind.Sprite when text != "null" && !store.HasSprite(text) => $"there is no sprite \"{text}\"",
            ContentKind.Sound when !Exists(text, ".wav", ".ogg", ".mp3") => $"there is no sound \"{text}\"",
            ContentKind.Texture when !Exists(text, ".png", ".jpg") => $"there is no texture \"{text}\"",
            ContentKind.Template when !Exists(text, ".xml") => $"there is no template \"{text}\"",
            _ => null,
        };
    }

    private bool Exists(string path, params string[] extensions) =>
        extensions.Any(e => File.Exists(Path.Combine(_packed, path + e)));

    private void CheckChildren(string file, SceneObject made)
    {
        if (made.GetComponent<XUI>() is { } screen && made.GetComponent<Panel>() is null)
            Add(file, LineOf(file, "<" + screen.GetType().Name),
                $"the screen {screen.GetType().Name} needs a panel on its object: add one, or use a kit part with one");
        foreach (var component in made.GetComponentsInChildren<Component>())
            foreach (var fault in _children.Check(component))
                Add(file, LineOf(file, "<" + component.GetType().Name), fault);
    }

    // Reports a wrong value in the template that passes it to a kit part, not in the kit part itself.
    private void AddIssue(string file, TemplateIssue issue)
    {
        var given = issue.File != file && issue.Text.IndexOf('"') is var start and >= 0
            ? LineOf(file, issue.Text[start..])
            : 0;
        Add(given > 0 ? file : issue.File, given > 0 ? given : issue.Line, issue.Text);
    }

    private int LineOf(string file, string text) =>
        Array.FindIndex(File.ReadAllLines(Path.Combine(_packed, file)),
            l => l.Contains(text, StringComparison.Ordinal)) + 1;

    // Reports each mistake only once, although a mistake in a kit part shows up in every template that uses the part.
    private void Add(string file, int line, string text)
    {
        lock (_reported)
            if (_reported.Add((file, line, text)))
                _faults.Add(new ContentException(_source.SourceOf(file), line, text));
    }
}
