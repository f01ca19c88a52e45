/*
 * Finds the methods marked with CallableAttribute on a class and its base classes, and invokes
 * them by name. Of builds the table for a type by reflection and caches it, so later calls only
 * need a lookup. TryCall checks the argument, invokes the method and logs failures instead of
 * throwing them.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Movra.Engine;

/// <summary>The callable methods of one component class, by name.</summary>
internal sealed class CallableMethods
{
    private static readonly ConcurrentDictionary<Type, CallableMethods> s_byType = new();

    private readonly Dictionary<string, Method> _methods = [];

    private CallableMethods(Type type)
    {
        const BindingFlags declared =
            BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        // Walks from the derived class to its bases, because reflection doesn't return private
        // base methods for a derived type. TryAdd keeps the first entry, so an override wins over
        // its base method.
        for (var t = type; t != null && t != typeof(object); t = t.BaseType)
            foreach (var method in t.GetMethods(declared))
                if (method.GetCustomAttribute<CallableAttribute>() != null)
                    _methods.TryAdd(method.Name, new Method(method, method.GetParameters()));
    }

    public static CallableMethods Of(Type type) => s_byType.GetOrAdd(type, static t => new CallableMethods(t));

    public bool Has(string name) => _methods.ContainsKey(name);

    /// <summary>Returns the type of a method's parameter, or null if the method has none.</summary>
    public Type? ParameterTypeOf(string name) =>
        _methods[name].Parameters is [var parameter, ..] ? parameter.ParameterType : null;

    public bool TryCall(object target, string name, object? argument)
    {
        if (!_methods.TryGetValue(name, out var method))
            return false;
        // No conversion takes place: an int for a float parameter is refused. Null skips the
        // check.
        if (method.Parameters.Length == 1 && argument != null
            && !method.Parameters[0].ParameterType.IsInstanceOfType(argument))
        {
            Log.Error($"{target} cannot call {name} with a {argument.GetType().Name}");
            return false;
        }
        try
        {
            // Without DoNotWrapExceptions, the log would show a TargetInvocationException around
            // the real one.
            method.Info.Invoke(target, BindingFlags.DoNotWrapExceptions, null,
                method.Parameters.Length == 0 ? null : [argument], null);
        }
        catch (Exception e)
        {
            Log.Exception(e, target);
        }
        // True means that the method was invoked, even if it threw.
        return true;
    }

    private readonly record struct Method(MethodInfo Info, ParameterInfo[] Parameters);
}
