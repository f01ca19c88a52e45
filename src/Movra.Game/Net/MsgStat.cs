namespace Movra.Game;

/// <summary>Counts messages and adds up their lengths. Starts again with the first message after a minute.</summary>
public sealed class MsgStat
{
    private const int WindowSeconds = 60;

    public long count { get; private set; }

    public long len { get; private set; }

    public long max_len { get; private set; }

    /// <summary>The Unix time in seconds at which counting last started again.</summary>
    public long t { get; private set; } = XUtil.GetUnixTimeStamp();

    public long avg_size => count < 1 ? 0 : len / count;

    public void AddMsg(long length)
    {
        var now = XUtil.GetUnixTimeStamp();
        if (now - t > WindowSeconds)
            (t, count, len, max_len) = (now, 0, 0, 0);
        count++;
        len += length;
        max_len = Math.Max(max_len, length);
    }
}
