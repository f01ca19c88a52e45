/*
 * Turns the text of an attribute into a TemplateValue, chosen by the type of the setting. Read
 * tries the kinds of type in a fixed order, and ReadList calls it again for each item. Text that
 * refers to objects of the template becomes a DeferredValue, which is returned and also collected
 * in DeferredValues, to be resolved later. Parsers are created per type and cached for all
 * readers.
 */
using System.Collections.Concurrent;
using System.Globalization;
using System.Numerics;
using System.Reflection;
using Movra.Engine.Assets;

namespace Movra.Engine.Templates;

/// <summary>Converts the text of an attribute to the value of a setting.</summary>
internal sealed class ValueReader(AssetStore store, TemplateLoader loader)
{
    /// <summary>
    /// Static and shared between readers, hence concurrent. A null entry records that a type has no
    /// parser, which saves searching its interfaces again.
    /// </summary>
    private static readonly ConcurrentDictionary<Type, Func<string, object?>?> s_parsers = new();
    private static readonly MethodInfo s_parseAs =
        typeof(ValueReader).GetMethod(nameof(ParseAs), BindingFlags.Static | BindingFlags.NonPublic)!;

    /// <summary>The values that can only be determined once the whole template has been read.</summary>
    public List<DeferredValue> DeferredValues { get; } = [];

    /// <summary>Returns the value, or null and a description of what is wrong with the text.</summary>
    public TemplateValue? Read(Type type, string text, TemplateNode owner, TemplateAttribute source, out string problem)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        // The default message for branches that return null without their own. It is set on
        // success too, so callers must go by the return value.
        problem = $"\"{text}\" isn't a valid {type.Name}";
        if (type == typeof(string))
            return text.StartsWith('@') ? new TranslatedValue(store.Templates, text[1..]) : new ConstantValue(text);
        if (type == typeof(Color))
            return store.Templates.Theme.TryGetColor(text, out var color) ? new ConstantValue(color) : null;
        // Must come before the IsInterface check below, which would otherwise take a setting of
        // type IReadOnlyList<int> for a reference to a component.
        if (ItemTypeOf(type) is { } itemType)
            return ReadList(type, itemType, text, owner, source, out problem);
        if (AssetKind.ExtensionsOf(type).Count > 0)
            return ReadAsset(type, text, out problem);
        if (ParserOf(type) is { } parser)
            return parser(text) is { } value ? new ConstantValue(value) : null;
        if (type == typeof(ObjectCall))
            return Defer(new CallValue(text, owner, source, this));
        if (type == typeof(SceneObject) || type == typeof(Transform) || type.IsSubclassOf(typeof(Component))
            || type.IsInterface)
            return Defer(new ReferenceValue(type, text, owner, source));
        problem = $"a {type.Name} can't be set in a template";
        return null;
    }

    /// <summary>Parses numbers separated by commas or spaces. Returns null if one of them is malformed.</summary>
    public static float[]? ParseNumbers(string text)
    {
        // Runs of separators count as one, so "1, 2" gives two numbers. Empty text gives an empty
        // array, not null; the parsers below reject it by its count.
        var parts = text.Split([',', ' '], StringSplitOptions.RemoveEmptyEntries);
        var numbers = new float[parts.Length];
        for (var i = 0; i < parts.Length; i++)
            if (!float.TryParse(parts[i], NumberStyles.Float, CultureInfo.InvariantCulture, out numbers[i]))
                return null;
        return numbers;
    }

    private static Type? ItemTypeOf(Type type)
    {
        if (type.IsArray)
            return type.GetElementType();
        // Accepts List<T> itself and interfaces with one type argument that it implements, such as
        // IEnumerable<int>. A HashSet<int> gives null, because a List<int> can't be assigned to
        // it.
        return type.IsGenericType && type.GetGenericArguments() is [var item]
            && type.IsAssignableFrom(typeof(List<>).MakeGenericType(item))
            ? item
            : null;
    }

    private TemplateValue? ReadList(Type type, Type itemType, string text, TemplateNode owner, TemplateAttribute source,
        out string problem)
    {
        // Needed for text without items, where the loop never sets it; the result is then an empty
        // list.
        problem = "";
        // Uses semicolons as separators if the text contains any or if the values themselves can contain commas.
        var separator = text.Contains(';') || CanContainCommas(itemType) ? ';' : ',';
        var parts = text.Split(separator, StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        var values = new TemplateValue[parts.Length];
        for (var i = 0; i < parts.Length; i++)
        {
            // One bad item rejects the whole list, and the problem describes that item.
            if (Read(itemType, parts[i], owner, source, out problem) is not { } value)
                return null;
            values[i] = value;
        }
        return new ListValue(itemType, type.IsArray, values);
    }

    private DeferredValue Defer(DeferredValue value)
    {
        DeferredValues.Add(value);
        return value;
    }

    /// <summary>
    /// Values such as Vector3 contain commas themselves, so "1,2,3" in a list of Vector3 is one
    /// item and "1,2,3; 4,5,6" is two. Numbers, enums and strings can be separated by either sign.
    /// </summary>
    private static bool CanContainCommas(Type type) =>
        type == typeof(ObjectCall)
            || !type.IsPrimitive && !type.IsEnum && type != typeof(string) && ParserOf(type) != null;

    private TemplateValue? ReadAsset(Type type, string path, out string problem)
    {
        problem = $"there is no {type.Name} {path}";
        var asset = type == typeof(Template) ? loader.Find(path) : store.Load(type, path);
        return asset is null ? null : new ConstantValue(asset);
    }

    private static Func<string, object?>? ParserOf(Type type) => s_parsers.GetOrAdd(type, static t =>
    {
        // Numeric text is accepted as well as names, even if no member has that number.
        if (t.IsEnum)
            return text => Enum.TryParse(t, text, ignoreCase: true, out var value) ? value : null;
        // The list patterns here and below demand the exact count: "1,2,3" isn't a Vector2, and
        // missing numbers aren't filled in.
        if (t == typeof(Vector2))
            return text => ParseNumbers(text) is [var x, var y] ? new Vector2(x, y) : null;
        if (t == typeof(Vector3))
            return text => ParseNumbers(text) is [var x, var y, var z] ? new Vector3(x, y, z) : null;
        if (t == typeof(Vector4))
            return text => ParseNumbers(text) is [var x, var y, var z, var w] ? new Vector4(x, y, z, w) : null;
        if (t == typeof(Rect))
            return text => ParseNumbers(text) is [var x, var y, var w, var h] ? new Rect(x, y, w, h) : null;
        if (t == typeof(Quaternion))
            return text => ParseNumbers(text) is [var x, var y, var z] ? Rotations.FromEuler(x, y, z) : null;
        // TryParse is a static interface member, which can only be called through a type
        // parameter. ParseAs is therefore closed over the type once, and the cached delegate
        // avoids reflection on later calls.
        return t.GetInterfaces().Any(i => i.IsGenericType && i.GetGenericTypeDefinition() == typeof(IParsable<>))
            ? s_parseAs.MakeGenericMethod(t).CreateDelegate<Func<string, object?>>()
            : null;
    });

    private static object? ParseAs<T>(string text) where T : IParsable<T> =>
        T.TryParse(text, CultureInfo.InvariantCulture, out var value) ? value : null;
}
