namespace Movra.Server;

/// <summary>
/// What a player's client is told, whichever line leads to it. A message that is on its way as the line breaks is lost
/// with it, so each is kept until the client says that it has had it, and goes out again on the next line.
/// </summary>
/// <param name="heard">How many messages the client has counted.</param>
internal sealed class Outbox(long heard)
{
    private const int MaxBytes = 4_000_000;

    private readonly Lock _lock = new();
    private readonly Queue<byte[]> _unacked = new();
    private SocketConnection? _connection;
    private long _acked = heard;
    private int _bytes;

    /// <summary>How many messages have come from the client, which sends again what hasn't.</summary>
    public long Received { get; set; }

    public void Send(byte[] frame)
    {
        lock (_lock)
        {
            _unacked.Enqueue(frame);
            _bytes += frame.Length;
            while (_bytes > MaxBytes)
                Drop();
            _connection?.Write(frame);
        }
    }

    /// <summary>Drops what the client has had; false when it lacks messages that aren't kept any more.</summary>
    public bool Confirm(long heard)
    {
        lock (_lock)
        {
            if (heard < _acked || heard > _acked + _unacked.Count)
                return false;
            while (_acked < heard)
                Drop();
            return true;
        }
    }

    /// <summary>From now on the messages take another line, the unheard ones first.</summary>
    public void SwitchTo(SocketConnection connection)
    {
        lock (_lock)
        {
            _connection = connection;
            foreach (var frame in _unacked)
                connection.Write(frame);
        }
    }

    private void Drop()
    {
        _bytes -= _unacked.Dequeue().Length;
        _acked++;
    }
}
