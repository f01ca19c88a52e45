namespace Movra.Server;

/// <summary>
/// What a player's client is told, whichever line leads to it. A message that is on its way as the line breaks is lost
/// with it, so each is kept until the client says that it has had it, and goes out again on the next line.
/// </summary>
/// <param name="heard">How many messages the client has counted.</param>
internal sealed class Outbox(long heard)
{
    private const int MostBytes = 4_000_000;

    private readonly Lock _alone = new();
    private readonly Queue<byte[]> _unheard = new();
    private SocketConnection? _line;
    private long _heard = heard;
    private int _bytes;

    /// <summary>How many messages have come from the client, which sends again what hasn't.</summary>
    public long Received { get; set; }

    public void Send(byte[] frame)
    {
        lock (_alone)
        {
            _unheard.Enqueue(frame);
            _bytes += frame.Length;
            while (_bytes > MostBytes)
                Drop();
            _line?.Write(frame);
        }
    }

    /// <summary>Drops what the client has had; false when it lacks messages that aren't kept any more.</summary>
    public bool Confirm(long heard)
    {
        lock (_alone)
        {
            if (heard < _heard || heard > _heard + _unheard.Count)
                return false;
            while (_heard < heard)
                Drop();
            return true;
        }
    }

    /// <summary>From now on the messages take another line, the unheard ones first.</summary>
    public void LeadTo(SocketConnection line)
    {
        lock (_alone)
        {
            _line = line;
            foreach (var frame in _unheard)
                line.Write(frame);
        }
    }

    private void Drop()
    {
        _bytes -= _unheard.Dequeue().Length;
        _heard++;
    }
}
