using System.Reflection;
using Movra.Engine;
using Movra.Engine.Assets;
using Movra.Engine.Templates;
using Movra.Game;

namespace Movra.Packer.Checks;

/// <summary>Finds child objects that a component's code needs but its template lacks.</summary>
internal sealed class ChildChecker
{
    private static readonly ILookup<string, NeedsChildAttribute> s_neededChildren =
        typeof(GlobalManager).Assembly.GetCustomAttributes<NeedsChildAttribute>().ToLookup(static need => need.Owner);

    // The objects in the additional templates that components use, by the template's path.
    private readonly Dictionary<string, List<SceneObject>> _templateObjects = [];

    public IEnumerable<string> Check(Component component)
    {
        var type = component.GetType();
        foreach (var child in type.GetCustomAttributes<RequiresChildAttribute>(inherit: true))
            if (FindError(type, child.Path, child.Component?.Name,
                [component.Object.FindStepwise(child.Path)]) is { } error)
                yield return error;
        List<SceneObject>? searchedObjects = null;
        foreach (var child in s_neededChildren[type.Name])
        {
            // If the code only looks in the component's own object, tries that object alone. Otherwise, tries every
            // object below it too, because the code may look for the child in any of them, such as a row.
            var found = child.IsOwn ? [component.Object.FindStepwise(child.Path)]
                : (searchedObjects ??= ObjectsToSearch(component)).Select(parent => parent.FindStepwise(child.Path));
            if (FindError(type, child.Path, child.Component, found) is { } error)
                yield return error;
        }
    }

    private static string? FindError(Type type, string path, string? component, IEnumerable<SceneObject?> found)
    {
        var childExists = false;
        foreach (var child in found)
        {
            if (child is null)
                continue;
            if (component is null
                || child.GetComponentsInChildren<Component>().Exists(candidate => IsA(candidate.GetType(), component)))
                return null;
            childExists = true;
        }
        return childExists
            ? $"\"{path}\" needs a {component} for {type.Name}" : $"{type.Name} needs a child \"{path}\"";
    }

    private static bool IsA(Type? type, string name)
    {
        if (type?.GetInterface(name) is not null)
            return true;
        while (type is not null && type.Name != name)
            type = type.BaseType;
        return type is not null;
    }

    private static IEnumerable<SceneObject> SelfAndDescendants(SceneObject top) =>
        top.Children.SelectMany(SelfAndDescendants).Prepend(top);

    private List<SceneObject> ObjectsToSearch(Component component) =>
    [
        .. SelfAndDescendants(component.Object),
        .. component.GetType().GetCustomAttributes<UsesTemplateAttribute>(inherit: true)
            .SelectMany(static attribute => attribute.Templates)
            .SelectMany(ObjectsOfTemplate),
    ];

    private List<SceneObject> ObjectsOfTemplate(string template) =>
        _templateObjects.TryGetValue(template, out var objects) ? objects
        : _templateObjects[template] = AssetStore.Current.Load<Template>(template)?.Instantiate() is { } instance
            ? [.. SelfAndDescendants(instance)]
            : [];
}
