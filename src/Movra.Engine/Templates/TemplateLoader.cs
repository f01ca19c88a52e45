using Movra.Engine.Assets;

namespace Movra.Engine.Templates;

/// <summary>
/// Reads a template and all templates that it refers to. If templates refer to each other, <see cref="Find"/> returns a
/// template that is still being read and can't be used yet.
/// </summary>
internal sealed class TemplateLoader(AssetStore store)
{
    private readonly Dictionary<string, Template> _templates = new(StringComparer.OrdinalIgnoreCase);

    public IReadOnlyDictionary<string, Template> LoadedTemplates => _templates;

    /// <summary>Returns a template that another one refers to, or null if it doesn't exist.</summary>
    public Template? Find(string path) => _templates.GetValueOrDefault(path) ?? store.FindCachedTemplate(path)
        ?? Read(path);

    /// <summary>Reads a template and logs its problems. Returns null if it doesn't exist.</summary>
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
        var template = _templates[path] = new Template(path);
        var compiler = new TemplateCompiler(store, this, issues);
        template.AddNode(Compile(compiler, path, xml, issues) ?? compiler.CreatePlaceholder(path));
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
