using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using Movra.Engine.Templates;

namespace Movra.Engine;

/// <summary>The settings of a component class: what templates may set and copies take over.</summary>
public sealed class ComponentSettings
{
    private static readonly ConcurrentDictionary<Type, ComponentSettings> s_known = new();

    private readonly Dictionary<string, Setting> _byName = new(StringComparer.OrdinalIgnoreCase);
    private readonly List<Setting> _all = [];

    private ComponentSettings(Type type)
    {
        // Base classes first, so that a derived class sees its base's settings in place.
        var chain = new Stack<Type>();
        for (var t = type; t != null && t != typeof(object); t = t.BaseType)
            chain.Push(t);
        foreach (var t in chain)
            foreach (var member in t.GetMembers(
                BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly))
                if (Setting.Of(member) is { } setting && _byName.TryAdd(setting.Name, setting))
                    _all.Add(setting);
    }

    public IReadOnlyList<Setting> All => _all;

    public static ComponentSettings Of(Type type) => s_known.GetOrAdd(type, static t => new ComponentSettings(t));

    /// <summary>A setting by its name in any letter case, or null.</summary>
    public Setting? Find(string name) => _byName.GetValueOrDefault(name);

    internal void Copy(Component from, Component to, Dictionary<EngineObject, EngineObject> copies)
    {
        foreach (var setting in _all)
            setting.Set(to, Translate(setting.Get(from), copies));
    }

    private static object? Translate(object? value, Dictionary<EngineObject, EngineObject> copies)
    {
        switch (value)
        {
            case EngineObject o:
                return copies.TryGetValue(o, out var twin) ? twin : o;
            case ObjectCall call:
                return call with { Target = (Component)Translate(call.Target, copies)!,
                    Argument = Translate(call.Argument, copies) };
            case Array array:
                var newArray = (Array)array.Clone();
                for (var i = 0; i < newArray.Length; i++)
                    newArray.SetValue(Translate(newArray.GetValue(i), copies), i);
                return newArray;
            case IList list when list.GetType().IsGenericType:
                var newList = (IList)Activator.CreateInstance(list.GetType())!;
                foreach (var item in list)
                    newList.Add(Translate(item, copies));
                return newList;
            default:
                return value;
        }
    }

    /// <summary>One field or property.</summary>
    public sealed class Setting
    {
        private readonly MemberInfo _member;
        private PropertyAccess? _access;

        private Setting(MemberInfo member, Type type)
        {
            _member = member;
            Type = type;
            Names = member.GetCustomAttribute<NamesContentAttribute>()?.Kind;
        }

        public string Name => _member.Name;

        public Type Type { get; }

        /// <summary>What the setting's text names, if it names content.</summary>
        public ContentKind? Names { get; }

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
