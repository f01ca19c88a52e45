namespace Movra.Game;

public static class Localization
{
    /// <summary>Returns the text of a key in the player's language, or the key itself if there is none.</summary>
    public static string Get(string key) => LocalizationMgr.Get(key);

    /// <summary>Returns the text of a key with its placeholders replaced by the values.</summary>
    public static string Format(string key, params object?[] values) =>
        string.Format(CultureInfo.InvariantCulture, Get(key), values);

    /// <summary>Joins two texts with a space, except between two East Asian characters.</summary>
    public static string Join(string first, string second) =>
        first is [.., var last] && second is [var next, ..] && Ideographs.Contains(last) && Ideographs.Contains(next)
            ? first + second
            : $"{first} {second}";

    /// <summary>Returns "Name: value", with a colon that suits the name's script.</summary>
    public static string NameValue(string name, object value) => name + ColonAfter(name) + NumberFormat.Format(value);

    /// <summary>Returns a wide colon after an East Asian character, otherwise a colon and a space.</summary>
    public static string ColonAfter(string name) =>
        name is [.., var last] && Ideographs.Contains(last) ? "：" : ": ";
}
