/*
 * Appends a value to a StringBuilder as JSON by recursion. SerializeValue chooses the form by
 * runtime type, and trees and lists call it again for their elements with a depth one higher.
 * Values of other types go through the strategy, whose output is then written in their place. A
 * false result passes up through all levels and leaves the partial text in the builder, so the
 * caller must discard it.
 */
using System.Buffers;
using System.Text;

namespace Movra.Game;

/// <summary>Writes JSON text without spaces or line breaks.</summary>
internal readonly struct JsonTextWriter(StringBuilder text, IJsonSerializerStrategy strategy)
{
    // Limits the nesting, so that a tree that contains itself doesn't overflow the stack.
    private const int MaxDepth = 500;

    /// <summary>
    /// A character added here is escaped as itself unless the switch in SerializeString maps it to
    /// a letter.
    /// </summary>
    private static readonly SearchValues<char> s_escapeCharacters = SearchValues.Create("\"\\\b\f\n\r\t");

    /// <summary>Writes a value. Returns false if the value contains something that can't be written.</summary>
    public bool SerializeValue(object? value, int depth = 0)
    {
        // The order matters: strings and dictionaries are enumerable too, so they must be matched
        // before IEnumerable, or they would be written as arrays.
        switch (value)
        {
            case null:
                text.Append("null");
                return true;
            case string s:
                SerializeString(s);
                return true;
            case JsonTree tree:
                return SerializeTree(tree, depth);
            case IDictionary<string, object?> table:
                return SerializeTable(table, depth);
            case IDictionary<string, string> table:
                return SerializeTable(table, depth);
            case IEnumerable list:
                return SerializeArray(list, depth);
            case bool flag:
                text.Append(flag ? "true" : "false");
                return true;
            case float number:
                // Keeps seven significant digits, so 16777216 becomes 1.677722E+07.
                text.Append(CultureInfo.InvariantCulture, $"{number:G7}");
                return true;
            case double number:
                SerializeDouble(number);
                return true;
            case int or long or uint or ulong or short or ushort or sbyte or byte or decimal:
                text.Append(CultureInfo.InvariantCulture, $"{value}");
                return true;
            default:
                // The output may again need the strategy, so this step also counts towards the
                // depth limit.
                return strategy.TrySerializeNonPrimitiveObject(value, out var output)
                    && depth < MaxDepth
                    && SerializeValue(output, depth + 1);
        }
    }

    private bool SerializeTree(JsonTree tree, int depth)
    {
        if (depth >= MaxDepth)
            return false;
        // Also shows whether a member was written: if it is still '{' after the loop, the tree was
        // empty.
        var separator = '{';
        foreach (var (key, value) in tree)
        {
            text.Append(separator);
            separator = ',';
            SerializeString(key);
            text.Append(':');
            if (!SerializeValue(value, depth + 1))
                return false;
        }
        text.Append(separator == '{' ? "{}" : "}");
        return true;
    }

    private bool SerializeTable<T>(IDictionary<string, T> table, int depth)
    {
        // The copy replaces the table at the same level, so the depth stays the same.
        var tree = new JsonTree();
        foreach (var (key, value) in table)
            tree[key] = value;
        return SerializeTree(tree, depth);
    }

    private bool SerializeArray(IEnumerable list, int depth)
    {
        if (depth >= MaxDepth)
            return false;
        var separator = '[';
        foreach (var value in list)
        {
            text.Append(separator);
            separator = ',';
            if (!SerializeValue(value, depth + 1))
                return false;
        }
        text.Append(separator == '[' ? "[]" : "]");
        return true;
    }

    private void SerializeDouble(double number)
    {
        Span<char> shortest = stackalloc char[32];
        number.TryFormat(shortest, out var length, "G15", CultureInfo.InvariantCulture);
        // Uses 17 digits only if 15 don't give the same number back: 0.1 stays 0.1, but 0.1 + 0.2
        // would become 0.3 and is written as 0.30000000000000004.
        if (double.IsFinite(number)
            && double.Parse(shortest[..length], NumberStyles.Float, CultureInfo.InvariantCulture) != number)
            number.TryFormat(shortest, out length, "G17", CultureInfo.InvariantCulture);
        text.Append(shortest[..length]);
    }

    private void SerializeString(ReadOnlySpan<char> s)
    {
        text.Append('"');
        // Each pass copies the plain text before an escaped character, then its escape, and
        // continues behind it.
        for (var length = s.IndexOfAny(s_escapeCharacters); length >= 0; length = s.IndexOfAny(s_escapeCharacters))
        {
            text.Append(s[..length]).Append('\\').Append(s[length] switch
            {
                '\b' => 'b',
                '\f' => 'f',
                '\n' => 'n',
                '\r' => 'r',
                '\t' => 't',
                var same => same,
            });
            s = s[(length + 1)..];
        }
        text.Append(s).Append('"');
    }
}
