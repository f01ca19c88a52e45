namespace Movra.Game;

public static class Localization
{
    /// <summary>The text of a key in the player's language; the key itself when there is none.</summary>
    public static string Get(string key) => LocalizationMgr.Get(key);

    /// <summary>The text of a key with values in its places.</summary>
    public static string Format(string key, params object?[] values) =>
        string.Format(CultureInfo.InvariantCulture, Get(key), values);

    /// <summary>One text after another; no space parts ideographs.</summary>
    public static string Join(string first, string second) =>
        first is [.., var last] && second is [var next, ..] && Ideographs.Contain(last) && Ideographs.Contain(next)
            ? first + second
            : $"{first} {second}";

    /// <summary>"Name: value".</summary>
    public static string NameValue(string name, object value) => name + ColonAfter(name) + NumberFormat.Text(value);

    /// <summary>Ideographs have a colon of their own, which needs no space.</summary>
    public static string ColonAfter(string name) =>
        name is [.., var last] && Ideographs.Contain(last) ? "：" : ": ";
}
