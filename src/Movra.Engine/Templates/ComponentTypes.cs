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
    private static readonly HashSet<Assembly> s_assemblies = [];
    private static readonly ConcurrentDictionary<string, Type> s_types = new();
    private static readonly ConcurrentDictionary<string, TemplateKind> s_kinds = new();

    static ComponentTypes() => AddAssembly(typeof(ComponentTypes).Assembly);

    public static void AddAssembly(Assembly assembly)
    {
        lock (s_lock)
        {
            if (!s_assemblies.Add(assembly))
                return;
            // Top-level classes before nested ones, so that a helper never hides a component of the same name.
            foreach (var type in assembly.GetTypes().Where(IsUsable).OrderBy(t => t.IsNested))
            {
                s_types.TryAdd(type.Name, type);
                foreach (var kind in type.GetCustomAttributes<TemplateKindAttribute>(inherit: false))
                    s_kinds[kind.Name] = new TemplateKind(kind.Name, [type, .. kind.With]);
            }
        }
    }

    /// <summary>A component class by its bare name, or null.</summary>
    public static Type? Find(string name) => s_types.GetValueOrDefault(name);

    /// <summary>Whether an element of this name makes components; a part of the same name could never be used.</summary>
    public static bool IsKind(string name) => s_kinds.ContainsKey(name);

    internal static TemplateKind? FindKind(string name) => s_kinds.GetValueOrDefault(name);

    private static bool IsUsable(Type type) =>
        type is { IsAbstract: false, ContainsGenericParameters: false } && type.IsSubclassOf(typeof(Component))
        && type.GetConstructor(Type.EmptyTypes) != null;
}
