using System.Collections.Concurrent;
using System.Reflection;

namespace Movra.Engine.Templates;

/// <summary>
/// The component classes that templates may name, and the kinds of elements that they make. The engine's own are always
/// there; a game adds its assembly once at start.
/// </summary>
public static class ComponentTypes
{
    private static readonly Lock s_lock = new();
    private static readonly ConcurrentDictionary<string, Type> s_types = new();
    private static readonly ConcurrentDictionary<string, TemplateKind> s_kinds = new();
    private static TypeNames[] s_assemblies = [];

    static ComponentTypes() => AddAssembly(typeof(ComponentTypes).Assembly);

    public static void AddAssembly(Assembly assembly)
    {
        lock (s_lock)
        {
            if (s_assemblies.Any(known => known.Assembly == assembly))
                return;
            var names = new TypeNames(assembly);
            foreach (var type in names.FindMarked(nameof(TemplateKindAttribute)).Where(IsUsable))
                foreach (var kind in type.GetCustomAttributes<TemplateKindAttribute>(inherit: false))
                    s_kinds[kind.Name] = new TemplateKind(kind.Name, [type, .. kind.With]);
            s_assemblies = [.. s_assemblies, names];
        }
    }

    /// <summary>A component class by its bare name, or null.</summary>
    public static Type? Find(string name)
    {
        if (s_types.TryGetValue(name, out var known))
            return known;
        foreach (var assembly in s_assemblies)
            if (assembly.Find(name).FirstOrDefault(IsUsable) is { } type)
                return s_types.GetOrAdd(name, type);
        return null;
    }

    /// <summary>
    /// Whether an element of this name makes components; a part of the same name could never be used.
    /// </summary>
    public static bool IsKind(string name) => s_kinds.ContainsKey(name);

    internal static TemplateKind? FindKind(string name) => s_kinds.GetValueOrDefault(name);

    private static bool IsUsable(Type type) =>
        type is { IsAbstract: false, ContainsGenericParameters: false } && type.IsSubclassOf(typeof(Component))
        && type.GetConstructor(Type.EmptyTypes) != null;
}
