namespace Movra.Game;

// Trees that a server has sent. It may be newer than the client, and pass on what other players wrote: what can't be
// read as the wanted kind is a gap, reported once, and doesn't end the feature that reads it.
public partial class JsonTree
{
    private const int MaxReported = 500;

    private static readonly HashSet<string> s_reported = [];

    [ThreadStatic]
    private static bool s_isStrict;

    private bool m_isReceived;

    /// <summary>Reads an object that came from a server; null when the text is no JSON object.</summary>
    public static JsonTree? ParseReceived(string? text) => Ostrel.ReceiveObject(text);

    internal static JsonTree Receive(ReadOnlySpan<MemberTable.Member> members) => new(members) { m_isReceived = true };

    /// <summary>
    /// Until it is disposed of, a server's trees throw as all others do: for checks that refuse what has gaps.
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
            ReportGap(path, value);
            return def;
        }
    }

    /// <summary>
    /// Whether this tree, one that it is made of or one on the way to the value came from a server: screens get such
    /// trees among their arguments.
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

    private static void ReportGap(string path, object? value)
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
