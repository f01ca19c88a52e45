using System.Numerics;

namespace Movra.Engine.Templates;

/// <summary>One object of a template.</summary>
internal sealed class TemplateNode(TemplateNode? parent, string name)
{
    public string Name { get; set; } = name;

    /// <summary>The template gave it a name or refers to it, so it has to stay an object of its own.</summary>
    public bool HasOwnName { get; set; }

    public TemplateNode? Parent => parent;

    public int Depth { get; } = (parent?.Depth ?? 0) + 1;

    public List<TemplateNode> Children { get; } = [];

    public List<TemplateComponent> Components { get; } = [];

    /// <summary>How many of the components come from the element's kind: its attributes are their settings.</summary>
    public int KindComponents { get; set; }

    /// <summary>Stands only for the file, so its children are the top level of a scene.</summary>
    public bool IsWrapper { get; set; }

    /// <summary>The place among the template's objects.</summary>
    public int Index { get; set; }

    public bool Active { get; set; } = true;

    public string Tag { get; set; } = "";

    public int? Layer { get; set; }

    public Vector3 Position { get; set; }

    public Quaternion Rotation { get; set; } = Quaternion.Identity;

    public Vector3 Scale { get; set; } = Vector3.One;

    public TemplateComponent Add(Type type)
    {
        var component = new TemplateComponent(type);
        Components.Add(component);
        return component;
    }

    /// <summary>
    /// As <see cref="SceneObject.FindDeep"/>; in a path that starts with a dot, "." and ".." are steps too.
    /// </summary>
    public TemplateNode? Find(string path)
    {
        if (Walk(path) is { } direct)
            return direct;
        if (path.StartsWith('.'))
            return null;
        foreach (var child in Children)
            if (child.Find(path) is { } found)
                return found;
        return null;
    }

    private TemplateNode? Walk(string path)
    {
        var at = this;
        foreach (var step in path.Split('/', StringSplitOptions.RemoveEmptyEntries))
        {
            at = step switch
            {
                "." => at,
                ".." => at.Parent,
                _ => at.Children.Find(c => c.Name == step),
            };
            if (at == null)
                return null;
        }
        return at;
    }
}
