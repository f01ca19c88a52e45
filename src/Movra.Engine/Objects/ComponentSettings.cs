/*
 * Lists the settings of a component class by reflection, once per class, and copies their values
 * from one component to another. Of returns the cached list, whose entries read and write one
 * member each, fields through reflection and properties through PropertyAccess. SceneObject.Clone
 * calls Copy for each copied component, after it has created the whole new tree and filled the map
 * from old objects to new ones. Values pass through RedirectReferences on the way, which uses that
 * map to point references at the copies.
 */
using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using Movra.Engine.Templates;

namespace Movra.Engine;

/// <summary>
/// The fields and properties of a component class that templates can set and that are copied when an object is cloned.
/// </summary>
public sealed class ComponentSettings
{
    private static readonly ConcurrentDictionary<Type, ComponentSettings> s_byType = new();

    private readonly Dictionary<string, Setting> _byName = new(StringComparer.OrdinalIgnoreCase);
    private readonly List<Setting> _all = [];

    private ComponentSettings(Type type)
    {
        // Adds the settings of base classes first, so that they are copied before those of derived classes.
        var chain = new Stack<Type>();
        // DeclaredOnly yields an overridden property once per class that declares it. TryAdd then
        // keeps the entry of the base class, whose accessors still reach the override.
        for (var t = type; t != null && t != typeof(object); t = t.BaseType)
            chain.Push(t);
        foreach (var t in chain)
            foreach (var member in t.GetMembers(
                BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly))
                if (Setting.Of(member) is { } setting && _byName.TryAdd(setting.Name, setting))
                    _all.Add(setting);
    }

    public IReadOnlyList<Setting> All => _all;

    public static ComponentSettings Of(Type type) => s_byType.GetOrAdd(type, static t => new ComponentSettings(t));

    /// <summary>Returns the setting with this name, ignoring case, or null.</summary>
    public Setting? Find(string name) => _byName.GetValueOrDefault(name);

    /// <summary>
    /// The map must be complete before the first call, or a reference to an object copied later
    /// would keep pointing to the source. Setters run here before FinishCreation, so setting
    /// Enabled calls no hooks yet.
    /// </summary>
    internal void Copy(Component from, Component to, Dictionary<EngineObject, EngineObject> copies)
    {
        foreach (var setting in _all)
            setting.Set(to, RedirectReferences(setting.Get(from), copies));
    }

    private static object? RedirectReferences(object? value, Dictionary<EngineObject, EngineObject> copies)
    {
        switch (value)
        {
            // An object outside the copied tree isn't in the map, so both components then refer to
            // the same one.
            case EngineObject o:
                return copies.TryGetValue(o, out var copy) ? copy : o;
            case ObjectCall call:
                return call with { Target = (Component)RedirectReferences(call.Target, copies)!,
                    Argument = RedirectReferences(call.Argument, copies) };
            // Arrays and generic lists are duplicated even if nothing in them is redirected, so
            // that source and copy don't share a container. Other reference types reach the
            // default case and are shared.
            case Array array:
                var newArray = (Array)array.Clone();
                for (var i = 0; i < newArray.Length; i++)
                    newArray.SetValue(RedirectReferences(newArray.GetValue(i), copies), i);
                return newArray;
            case IList list when list.GetType().IsGenericType:
                var newList = (IList)Activator.CreateInstance(list.GetType())!;
                foreach (var item in list)
                    newList.Add(RedirectReferences(item, copies));
                return newList;
            default:
                return value;
        }
    }

    /// <summary>A field or property that templates can set.</summary>
    public sealed class Setting
    {
        private readonly MemberInfo _member;
        private PropertyAccess? _access;

        private Setting(MemberInfo member, Type type)
        {
            _member = member;
            Type = type;
            NamedContentKind = member.GetCustomAttribute<NamesContentAttribute>()?.Kind;
        }

        public string Name => _member.Name;

        public Type Type { get; }

        /// <summary>The kind of content that the setting refers to by name, or null.</summary>
        public ContentKind? NamedContentKind { get; }

        /// <summary>
        /// Created on first use and only for properties, because the cast would fail for a field.
        /// </summary>
        private PropertyAccess Access => _access ??= PropertyAccess.Of((PropertyInfo)_member);

        public object? Get(object target) => _member is FieldInfo f ? f.GetValue(target) : Access.Get(target);

        public void Set(object target, object? value)
        {
            if (_member is FieldInfo f)
                f.SetValue(target, value);
            else
                Access.Set(target, value);
        }

        internal static Setting? Of(MemberInfo member)
        {
            if (member.GetCustomAttribute<NotInTemplateAttribute>() != null)
                return null;
            // Leaves out readonly and const fields, indexers, delegates and properties without a
            // public setter. The constructor skips members for which this returns null.
            return member switch
            {
                FieldInfo { IsInitOnly: false, IsLiteral: false } f when !typeof(Delegate).IsAssignableFrom(
                    f.FieldType) =>
                    new Setting(f, f.FieldType),
                PropertyInfo { CanRead: true, SetMethod.IsPublic: true } p when p.GetIndexParameters().Length == 0
                    && !typeof(Delegate).IsAssignableFrom(p.PropertyType) => new Setting(p, p.PropertyType),
                _ => null,
            };
        }
    }
}
