namespace Movra.Engine.Templates;

/// <summary>A reference to an object of the same template, or to a component on it.</summary>
internal sealed class ReferenceValue(Type type, string path, TemplateNode owner, TemplateAttribute source)
    : DeferredValue(source)
{
    private TemplateComponent? _component;

    public TemplateNode? Node { get; private set; }

    public override string? Resolve()
    {
        Node = path.StartsWith('.') ? owner.Find(path) : FindFromRoot();
        if (Node == null)
            return $"there is no object {path}";
        Node.HasOwnName = true;
        if (type == typeof(SceneObject) || type == typeof(Transform))
            return null;
        _component = Node.Components.Find(c => type.IsAssignableFrom(c.Type));
        if (_component != null)
            return null;
        Node = null;
        return $"{path} has no {type.Name}";
    }

    public override object? CreateValue(in TemplateInstance instance)
    {
        if (_component != null)
            return instance.Components[_component.Index];
        var target = Node == null ? null : instance.Objects[Node.Index];
        return type == typeof(Transform) ? target?.Transform : target;
    }

    /// <summary>
    /// Searches from the root of the file. If nothing is found, continues in the file that uses this kit part, because
    /// the path may have been passed to the part as a parameter.
    /// </summary>
    private TemplateNode? FindFromRoot()
    {
        for (var scope = Source.Scope; scope != null; scope = scope.OuterScope)
            if (scope.Root is { } root && (root.Find(path) ?? (root.Name == path ? root : null)) is { } found)
                return found;
        return null;
    }
}
