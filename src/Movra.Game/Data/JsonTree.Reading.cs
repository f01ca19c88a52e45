using System.Diagnostics.CodeAnalysis;

namespace Movra.Game;

// Reads values by path, such as "lord.exp". If the tree has no value there, its prototypes are searched in turn.
public partial class JsonTree
{
    public bool HaveOwnValue(string path) => FindOwnValue(path) is not null;

    public string GetString(string path) => GetString(path, "");

    [return: NotNullIfNotNull(nameof(def))]
    public string? GetString(string path, string? def) => FindValue(path) is { } value ? ToText(value) : def;

    public bool GetBool(string path, bool def = false) => FindValue(path) switch
    {
        null => def,
        bool flag => flag,
        var value => ReadAs(path, value, def, static value => Convert.ToBoolean(value, CultureInfo.InvariantCulture)),
    };

    /// <summary>Reads an integer. Values beyond 32 bits wrap around, and an empty string is 0.</summary>
    public int GetInt(string path, int def = 0)
    {
        switch (FindValue(path))
        {
            case null: return def;
            case int number: return number;
            case long number: return unchecked((int)number);
            case "": return 0;
            case var value: return ReadAs(path, value, def, ToWrappedInt);
        }
    }

    public short GetInt16(string path, short def = 0) =>
        FindValue(path) is { } value
            ? ReadAs(path, value, def, static value => Convert.ToInt16(value, CultureInfo.InvariantCulture))
            : def;

    public long GetInt64(string path, long def = 0) => FindValue(path) switch
    {
        null => def,
        long number => number,
        var value => ReadAs(path, value, def, static value => Convert.ToInt64(value, CultureInfo.InvariantCulture)),
    };

    public uint GetUint(string path, uint def) =>
        FindValue(path) is { } value
            ? ReadAs(path, value, def, static value => Convert.ToUInt32(value, CultureInfo.InvariantCulture))
            : def;

    /// <summary>Reads a number. If the value can't be converted, logs this and returns the default.</summary>
    public float GetFloat(string path, float def = 0)
    {
        switch (FindValue(path))
        {
            case null or "": return def;
            case float number: return number;
            case double number: return (float)number;
            case long number: return number;
            case var value:
                try
                {
                    return Convert.ToSingle(value, CultureInfo.InvariantCulture);
                }
                catch (Exception e)
                {
                    if (m_isReceived)
                        ReportWrongType(path, value);
                    else
                        GlobalManager.LogException(e, Create("path", path, "v", ToText(value)), true, false);
                    return def;
                }
        }
    }

    /// <summary>Reads a number. If the value can't be converted, logs this and returns the default.</summary>
    public double GetDouble(string path, float def = 0)
    {
        switch (FindValue(path))
        {
            case null or "": return def;
            case double number: return number;
            case var value:
                try
                {
                    return Convert.ToDouble(value, CultureInfo.InvariantCulture);
                }
                catch (Exception e)
                {
                    if (m_isReceived)
                        ReportWrongType(path, value);
                    else
                        GlobalManager.LogException(e, null, true, false);
                    return def;
                }
        }
    }

    public DateTime GetTime(string path) => GetTime(path, DateTime.Now);

    public DateTime GetTime(string path, DateTime def) => FindValue(path) switch
    {
        DateTime time => time,
        string text when DateTime.TryParse(text, CultureInfo.InvariantCulture, out var time) => time,
        _ => def,
    };

    /// <summary>Reads an enum value. Returns the default if it is missing or 0.</summary>
    public T GetEnum<T>(string path, T def = default) where T : struct, Enum =>
        GetInt(path) is var number and not 0 ? (T)Enum.ToObject(typeof(T), number) : def;

    public JsonTree? GetSubJsonTree(string path) => FindValue(path) as JsonTree;

    [return: NotNullIfNotNull(nameof(def))]
    public JsonTree? GetSubJsonTree(string path, JsonTree? def) => FindValue(path) as JsonTree ?? def;

    public bool IsSubJsonTree(string path) => FindValue(path) is JsonTree;

    public CsCallbackFunc? GetEventCallback(string path) => FindValue(path) as CsCallbackFunc;

    public UIEventCallback? GetUIEventCallback(string path) => FindValue(path) switch
    {
        XUIEventCallback bound => bound.Callback,
        var cb => cb as UIEventCallback,
    };

    public SceneObject? GetSceneObject(string path) => FindValue(path) as SceneObject;

    public object? GetObject(string path, bool excludeProto = false) =>
        excludeProto ? FindOwnValue(path) : FindValue(path);

    /// <summary>Returns the tree at the path as JSON text, or an empty string if there is none.</summary>
    public string GetJson(string path) => GetSubJsonTree(path)?.ToString() ?? "";

    /// <summary>Converts any stored value to a string.</summary>
    internal static string ToText(object? value) => value switch
    {
        null => "",
        string text => text,
        float number => number.ToString("G7", CultureInfo.InvariantCulture),
        double number => number.ToString("G15", CultureInfo.InvariantCulture),
        IFormattable other => other.ToString(null, CultureInfo.InvariantCulture),
        IEnumerable list => Ostrel.SerializeObject(list) ?? "",
        _ => value.ToString() ?? "",
    };

    private object? FindValue(string path)
    {
        var hash = MemberTable.ComputeHash(path);
        for (var tree = this; tree is not null; tree = tree.m_prototype)
        {
            if (tree.FindOwnValue(path, hash) is { } value)
                return value;
        }
        return null;
    }

    private object? FindOwnValue(string path) => FindOwnValue(path, MemberTable.ComputeHash(path));

    // Tries the whole path as a single key first, because keys may contain dots.
    private object? FindOwnValue(string path, int hash) =>
        m_members.FindValue(path, hash) ?? (path.Contains('.') ? FindByPath(path) : null);

    private object? FindByPath(ReadOnlySpan<char> path)
    {
        object? value = this;
        while (true)
        {
            var dot = path.IndexOf('.');
            value = FindChild(value, dot < 0 ? path : path[..dot]);
            if (dot < 0 || value is null)
                return value;
            path = path[(dot + 1)..];
        }
    }

    private static object? FindChild(object? value, ReadOnlySpan<char> segment)
    {
        if (value is JsonTree tree)
            return tree.m_members.TryGetValue(segment, out var member) ? member : null;
        return value is IList<object?> list && TryParse(segment, out var index) && index >= 0 && index < list.Count
            ? list[index]
            : null;
    }
}
