using Movra.Engine;
using Movra.Engine.Assets;
using Movra.Engine.Templates;
using Movra.Engine.Widgets;
using Movra.Game;

namespace Movra.Packer.Checks;

/// <summary>Loads and instantiates templates like the game, but without a window, and collects the mistakes.</summary>
public sealed class TemplateChecker
{
    private readonly ContentFiles _source;
    private readonly string _packed;
    private readonly HashSet<string> _textKeys;
    private readonly ThreadLocal<string> _currentFile = new(static () => Theme.File);
    private readonly HashSet<(string, int, string)> _reported = [];
    private readonly List<ContentException> _errors = [];
    private readonly ChildChecker _children = new();

    /// <param name="source">The content folder. Mistakes are reported for its files, not for the packed copies.</param>
    /// <param name="packed">The folder of the packed content.</param>
    /// <param name="textKeys">The keys of the game's texts.</param>
    public TemplateChecker(ContentFiles source, string packed, IEnumerable<string> textKeys)
    {
        _source = source;
        _packed = packed;
        _textKeys = [.. textKeys];
    }

    public IReadOnlyList<ContentException> Check(IEnumerable<string> templates)
    {
        using var host = new GameHost(new HostOptions { ContentFolder = _packed });
        var store = AssetStore.Current;
        store.Templates.CheckSetting = (setting, text) => FindSettingError(store, setting, text);
        Log.Written += OnLogged;
        try
        {
            _ = store.Templates.Theme;
            // Reads the templates on several threads, because that takes most of the time. Instantiates and checks them
            // on the current thread, because the game's objects work on a single thread only.
            foreach (var (file, template, issues) in templates.AsParallel().AsOrdered().Select(Read))
            {
                _currentFile.Value = file;
                foreach (var issue in issues)
                    AddIssue(file, issue);
                if (template == null || issues.Count > 0)
                    continue;
                var instance = template.Instantiate();
                CheckChildren(file, instance);
                EngineObject.Destroy(instance);
            }
        }
        finally
        {
            Log.Written -= OnLogged;
        }

        return _errors;

        (string File, Template? Template, List<TemplateIssue> Issues) Read(string path)
        {
            _currentFile.Value = path + ".xml";
            var issues = new List<TemplateIssue>();
            return (path + ".xml", store.Templates.Read(path, issues), issues);
        }

        void OnLogged(LogSeverity severity, string text)
        {
            if (severity is LogSeverity.Error or LogSeverity.Exception)
                AddError(_currentFile.Value!, 1, text.Split('\n')[0]);
        }
    }

    private string? FindSettingError(AssetStore store, ComponentSettings.Setting setting, string text)
    {
        if (text.Length == 0)
            return null;
        if (setting.Type == typeof(string) && text[0] == '@')
            return _textKeys.Contains(text[1..]) ? null : $"there is no text \"{text}\"";
        return setting.NamedContentKind switch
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

    private void CheckChildren(string file, SceneObject instance)
    {
        if (instance.GetComponent<XUI>() is { } screen && instance.GetComponent<Panel>() is null)
            AddError(file, LineOf(file, "<" + screen.GetType().Name),
                $"the screen {screen.GetType().Name} needs a panel on its object: add one, or use a kit part with one");
        foreach (var component in instance.GetComponentsInChildren<Component>())
            foreach (var error in _children.Check(component))
                AddError(file, LineOf(file, "<" + component.GetType().Name), error);
    }

    // Reports a mistake. A wrong value in a kit part (a template that others use like an element) may come from the
    // checked template. If so, reports the line there that passes the value.
    private void AddIssue(string file, TemplateIssue issue)
    {
        var passingLine = issue.File != file && issue.Text.IndexOf('"') is var start and >= 0
            ? LineOf(file, issue.Text[start..])
            : 0;
        AddError(passingLine > 0 ? file : issue.File, passingLine > 0 ? passingLine : issue.Line, issue.Text);
    }

    private int LineOf(string file, string text) =>
        Array.FindIndex(File.ReadAllLines(Path.Combine(_packed, file)),
            l => l.Contains(text, StringComparison.Ordinal)) + 1;

    // Reports each mistake only once. A mistake in a kit part shows up in every template that uses the part.
    private void AddError(string file, int line, string text)
    {
        lock (_reported)
            if (_reported.Add((file, line, text)))
                _errors.Add(new ContentException(_source.SourceOf(file), line, text));
    }
}
