/*
 * Wraps a property's accessors in typed delegates behind methods that take plain objects. Creating
 * the wrapper uses reflection, so ComponentSettings.Setting keeps it after the first use.
 */
using System.Reflection;

namespace Movra.Engine;

/// <summary>Reads and writes a property through delegates, which is many times faster than reflection.</summary>
internal abstract class PropertyAccess
{
    public static PropertyAccess Of(PropertyInfo property) =>
        (PropertyAccess)Activator.CreateInstance(
            typeof(Typed<,>).MakeGenericType(property.DeclaringType!, property.PropertyType), property)!;

    public abstract object? Get(object target);

    public abstract void Set(object target, object? value);

    private sealed class Typed<TTarget, TValue>(PropertyInfo property) : PropertyAccess
    {
        private readonly Func<TTarget, TValue> _get = property.GetMethod!.CreateDelegate<Func<TTarget, TValue>>();
        private readonly Action<TTarget, TValue> _set = property.SetMethod!.CreateDelegate<Action<TTarget, TValue>>();

        public override object? Get(object target) => _get((TTarget)target);

        /// <summary>
        /// Unboxing null to a value type would throw, so null becomes the default value, such as 0
        /// for an int property.
        /// </summary>
        public override void Set(object target, object? value) =>
            _set((TTarget)target, value is null ? default! : (TValue)value);
    }
}
