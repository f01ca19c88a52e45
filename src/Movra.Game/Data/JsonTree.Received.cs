namespace Movra.Game;

// Trees received from a server. The server may be newer than the client, and may pass on data written by other players.
// A value of the wrong type is therefore logged once and read as the default, so that the feature goes on working.
public partial class JsonTree
{
    private const int MaxReported = 500;

    private static readonly HashSet<string> s_reported = [];

    [ThreadStatic]
    private static bool s_isStrict;

    private bool m_isReceived;

    /// <summary>Parses an object received from a server. Returns null if the text isn't a JSON object.</summary>
    public static JsonTree? ParseReceived(string? text) => Ostrel.DeserializeReceived(text);

    internal static JsonTree CreateReceived(ReadOnlySpan<MemberTable.Member> members) =>
        new(members) { m_isReceived = true };

    /// <summary>
    /// Until the result is disposed, trees from a server throw exceptions for values of the wrong type, like all other
    /// trees. For checks that have to refuse such data.
    /// </summary>
    internal static StrictReading ReadStrictly()
    {
        var reading = new StrictReading(s_isStrict);
        s_isStrict = true;
        return reading;
    }

    private T ReadAs<T>(string path, object? value, T def, Func<object?, T> convert)
    {
        try
        {
            return convert(value);
        }
        catch (Exception e) when (e is FormatException or InvalidCastException or OverflowException && !s_isStrict
            && IsReceived(path))
        {
            ReportWrongType(path, value);
            return def;
        }
    }

    /// <summary>
    /// Whether this tree, one of its prototypes or a tree on the way to the value came from a server. Screens receive
    /// such trees as part of their arguments.
    /// </summary>
    private bool IsReceived(string path)
    {
        var isReceived = m_isReceived || m_prototype?.IsReceived(path) == true;
        for (var end = path.IndexOf('.'); end >= 0 && !isReceived; end = path.IndexOf('.', end + 1))
            isReceived = GetSubJsonTree(path[..end]) is { m_isReceived: true };
        return isReceived;
    }

    private static int ToWrappedInt(object? value)
    {
        try
        {
            return ToInt(value);
        }
        catch (OverflowException)
        {
            return unchecked((int)Convert.ToInt64(value, CultureInfo.InvariantCulture));
        }
    }

    private static void ReportWrongType(string path, object? value)
    {
        lock (s_reported)
            if (s_reported.Count >= MaxReported || !s_reported.Add(path))
                return;
        Log.Warning($"the server's {path} can't be read: it is a {value?.GetType().Name ?? "null"}");
    }

    internal readonly ref struct StrictReading(bool before)
    {
        public void Dispose() => s_isStrict = before;
    }
}
