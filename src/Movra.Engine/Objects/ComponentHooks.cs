/*
 * Finds out once per component class, by reflection, which of the three frame loop hooks it
 * overrides, and caches the answer for later components of that class.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Movra.Engine;

/// <summary>The hooks of the frame loop that a component class overrides.</summary>
internal readonly record struct ComponentHooks(bool FixedStep, bool Frame, bool LateFrame)
{
    private static readonly ConcurrentDictionary<Type, ComponentHooks> s_byType = new();

    public static ComponentHooks Of(Type type) => s_byType.GetOrAdd(type, static t => new ComponentHooks(
        Overrides(t, nameof(Component.OnFixedStep)),
        Overrides(t, nameof(Component.OnFrame)),
        Overrides(t, nameof(Component.OnLateFrame))));

    /// <summary>
    /// DeclaringType names the most derived class that declares the hook, so an override inherited
    /// from an intermediate base class counts as well.
    /// </summary>
    private static bool Overrides(Type type, string hook) =>
        type.GetMethod(hook, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic,
            [])!.DeclaringType != typeof(Component);
}
