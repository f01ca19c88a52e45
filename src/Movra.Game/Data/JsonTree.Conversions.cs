namespace Movra.Game;

// Converts trees and texts to lists.
public partial class JsonTree
{
    /// <summary>Converts a tree of the form {id: count} to a list.</summary>
    public static List<ID_Count> ToID_CountArray(JsonTree tree)
    {
        var list = new List<ID_Count>(tree.Count);
        foreach (var (key, value) in tree)
            list.Add(new ID_Count(key, tree.ReadAs(key, value, 0, ToInt)));
        return list;
    }

    /// <summary>Converts a flat list (id, count, id, count, ...) up to the first count that isn't a number.</summary>
    public static List<ID_Count> ToID_CountArray(List<string> flat)
    {
        var list = new List<ID_Count>(flat.Count / 2);
        for (var i = 0; i + 1 < flat.Count && TryParse(flat[i + 1], out var count); i += 2)
            list.Add(new ID_Count(flat[i], count));
        return list;
    }

    /// <summary>Splits a text into integers, up to the first part that isn't an integer.</summary>
    public static List<int> ToIntArray(string text, char separator)
    {
        var list = new List<int>();
        foreach (var part in text.AsSpan().Split(separator))
        {
            if (!TryParse(text.AsSpan(part), out var number))
                break;
            list.Add(number);
        }
        return list;
    }

    public List<int> ToIntList() => [.. this.Select(member => ReadAs(member.Key, member.Value, 0, ToInt))];

    /// <summary>Returns all values as a list. Values of another type are replaced by the default value.</summary>
    public List<T?> ValuesList<T>() => [.. Values.Select(value => value is T wanted ? wanted : default)];

    private static int ToInt(object? value) =>
        Convert.ToInt32(value ?? throw CreateMissingNumberError(), CultureInfo.InvariantCulture);

    private static float ToFloat(object? value) =>
        Convert.ToSingle(value ?? throw CreateMissingNumberError(), CultureInfo.InvariantCulture);

    private static InvalidCastException CreateMissingNumberError() =>
        new("a number was expected, but there is no value");

    private static bool TryParse(ReadOnlySpan<char> text, out int number) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out number);
}
