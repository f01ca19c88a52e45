namespace Movra.Game;

// Trees received from a server. The server may be newer than the client, or pass on data from other players. If a value
// has the wrong type, this is logged once and the default is returned, so that the feature still works.
public partial class JsonTree
{
    private const int MaxReportedPaths = 500;

    private static readonly HashSet<string> s_reportedPaths = [];

    [ThreadStatic]
    private static bool s_isStrict;

    private bool m_isReceived;

    /// <summary>Parses an object received from a server. Returns null if the text isn't a JSON object.</summary>
    public static JsonTree? ParseReceived(string? text) => Ostrel.DeserializeReceived(text);

    internal static JsonTree CreateReceived(ReadOnlySpan<MemberTable.Member> members) =>
        new(members) { m_isReceived = true };

    /// <summary>
    /// Until the result is disposed, trees from a server are read as strictly as other trees, which throw exceptions
    /// for many values of the wrong type. Used by checks that have to reject such data.
    /// </summary>
    internal static StrictMode UseStrictReading()
    {
        var mode = new StrictMode(s_isStrict);
        s_isStrict = true;
        return mode;
    }

    private T ReadAs<T>(string path, object? value, T def, Func<object?, T> convert)
    {
        try
        {
            return convert(value);
        }
        catch (Exception e) when (e is FormatException or InvalidCastException or OverflowException && !s_isStrict
            && HasReceivedData(path))
        {
            ReportWrongType(path, value);
            return def;
        }
    }

    /// <summary>
    /// Whether this tree, one of its prototypes or a tree on the path came from a server. For example, the arguments of
    /// a screen can contain a server's reply.
    /// </summary>
    private bool HasReceivedData(string path)
    {
        var isReceived = m_isReceived || m_prototype?.HasReceivedData(path) == true;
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
        lock (s_reportedPaths)
            if (s_reportedPaths.Count >= MaxReportedPaths || !s_reportedPaths.Add(path))
                return;
        Log.Warning($"the server's {path} can't be read: it is a {value?.GetType().Name ?? "null"}");
    }

    internal readonly ref struct StrictMode(bool wasStrict)
    {
        public void Dispose() => s_isStrict = wasStrict;
    }
}
