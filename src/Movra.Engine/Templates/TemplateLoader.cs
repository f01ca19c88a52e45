using Movra.Engine.Assets;

namespace Movra.Engine.Templates;

/// <summary>
/// Reads a template and those that it names. They may name each other in a circle: whoever asks for one that is being
/// read gets it as it is and must not use it yet.
/// </summary>
internal sealed class TemplateLoader(AssetStore store)
{
    private readonly Dictionary<string, Template> _done = new(StringComparer.OrdinalIgnoreCase);

    public IReadOnlyDictionary<string, Template> Loaded => _done;

    /// <summary>A template that another one names.</summary>
    public Template? Find(string path) => _done.GetValueOrDefault(path) ?? store.FindCached(path) ?? Read(path);

    /// <summary>Reads a template and logs what is wrong with it.</summary>
    public Template? Read(string path)
    {
        if (store.ReadText(path + ".xml") is not { } xml)
            return null;
        var issues = new List<TemplateIssue>();
        var template = Parse(path, xml, issues);
        TemplateIssue.Log(issues);
        return template;
    }

    public Template Parse(string path, string xml, ICollection<TemplateIssue> issues)
    {
        var template = _done[path] = new Template(path);
        var compiler = new TemplateCompiler(store, this, issues);
        template.Fill(Compile(compiler, path, xml, issues) ?? compiler.Placeholder(path));
        return template;
    }

    private static TemplateNode? Compile(TemplateCompiler compiler, string path, string xml,
        ICollection<TemplateIssue> issues)
    {
        var file = path + ".xml";
        if (TemplateXml.TryParse(file, xml, issues) is not { } root)
            return null;
        try
        {
            return compiler.Compile(path, root);
        }
        catch (Exception e)
        {
            issues.Add(new TemplateIssue(file, TemplateXml.LineOf(root), e.Message));
            return null;
        }
    }
}
