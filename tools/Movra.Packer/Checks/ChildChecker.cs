using System.Reflection;
using Movra.Engine;
using Movra.Engine.Assets;
using Movra.Engine.Templates;
using Movra.Game;

namespace Movra.Packer.Checks;

/// <summary>Tells which children the code of a component would miss in a template.</summary>
internal sealed class ChildChecker
{
    private static readonly ILookup<string, NeedsChildAttribute> s_needs =
        typeof(GlobalManager).Assembly.GetCustomAttributes<NeedsChildAttribute>().ToLookup(static need => need.Owner);

    // Every object of the templates that components fill, by path.
    private readonly Dictionary<string, List<SceneObject>> _filled = [];

    public IEnumerable<string> Check(Component component)
    {
        var type = component.GetType();
        foreach (var child in type.GetCustomAttributes<RequiresChildAttribute>(inherit: true))
            if (Fault(type, child.Path, child.Component?.Name,
                [component.Object.FindStepwise(child.Path)]) is { } fault)
                yield return fault;
        List<SceneObject>? places = null;
        foreach (var child in s_needs[type.Name])
        {
            // Rows may bear names that something before them has as well.
            var found = child.IsOwn ? [component.Object.FindStepwise(child.Path)]
                : (places ??= Places(component)).Select(place => place.FindStepwise(child.Path));
            if (Fault(type, child.Path, child.Component, found) is { } fault)
                yield return fault;
        }
    }

    private static string? Fault(Type type, string path, string? component, IEnumerable<SceneObject?> found)
    {
        var isThere = false;
        foreach (var child in found)
        {
            if (child is null)
                continue;
            if (component is null
                || child.GetComponentsInChildren<Component>().Exists(one => IsA(one.GetType(), component)))
                return null;
            isThere = true;
        }
        return isThere ? $"\"{path}\" needs a {component} for {type.Name}" : $"{type.Name} needs a child \"{path}\"";
    }

    private static bool IsA(Type? type, string name)
    {
        if (type?.GetInterface(name) is not null)
            return true;
        while (type is not null && type.Name != name)
            type = type.BaseType;
        return type is not null;
    }

    private static IEnumerable<SceneObject> Below(SceneObject top) => top.Children.SelectMany(Below).Prepend(top);

    private List<SceneObject> Places(Component component) =>
    [
        .. Below(component.Object),
        .. component.GetType().GetCustomAttributes<FillsTemplateAttribute>(inherit: true)
            .SelectMany(static filled => filled.Templates)
            .SelectMany(Filled),
    ];

    private List<SceneObject> Filled(string template) => _filled.TryGetValue(template, out var known) ? known
        : _filled[template] = AssetStore.Current.Load<Template>(template)?.Instantiate() is { } made
            ? [.. Below(made)]
            : [];
}
