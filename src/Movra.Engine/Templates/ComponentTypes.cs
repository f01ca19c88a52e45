using System.Collections.Concurrent;
using System.Reflection;

namespace Movra.Engine.Templates;

/// <summary>
/// The component classes that templates can use by name, and the template elements that create components. The engine's
/// classes are always included. A game adds its own assembly once at the start.
/// </summary>
public static class ComponentTypes
{
    private static readonly Lock s_lock = new();
    private static readonly ConcurrentDictionary<string, Type> s_types = new();
    private static readonly ConcurrentDictionary<string, TemplateKind> s_kinds = new();
    private static TypeIndex[] s_typeIndexes = [];

    static ComponentTypes() => AddAssembly(typeof(ComponentTypes).Assembly);

    public static void AddAssembly(Assembly assembly)
    {
        lock (s_lock)
        {
            if (s_typeIndexes.Any(known => known.Assembly == assembly))
                return;
            var index = new TypeIndex(assembly);
            foreach (var type in index.FindWithAttribute(nameof(TemplateKindAttribute)).Where(IsUsable))
                foreach (var kind in type.GetCustomAttributes<TemplateKindAttribute>(inherit: false))
                    s_kinds[kind.Name] = new TemplateKind(kind.Name, [type, .. kind.FurtherComponents]);
            s_typeIndexes = [.. s_typeIndexes, index];
        }
    }

    /// <summary>Returns the component class with this name (without its namespace), or null.</summary>
    public static Type? Find(string name)
    {
        if (s_types.TryGetValue(name, out var known))
            return known;
        foreach (var index in s_typeIndexes)
            if (index.Find(name).FirstOrDefault(IsUsable) is { } type)
                return s_types.GetOrAdd(name, type);
        return null;
    }

    /// <summary>
    /// Whether this is the name of a template element that creates components. Kit parts (reusable templates) need
    /// other names, because templates use them as elements too.
    /// </summary>
    public static bool IsElementName(string name) => s_kinds.ContainsKey(name);

    internal static TemplateKind? FindKind(string name) => s_kinds.GetValueOrDefault(name);

    private static bool IsUsable(Type type) =>
        type is { IsAbstract: false, ContainsGenericParameters: false } && type.IsSubclassOf(typeof(Component))
        && type.GetConstructor(Type.EmptyTypes) != null;
}
