namespace Movra.Server;

/// <summary>
/// The messages for a player's client, whichever connection it uses. Messages can be lost when a connection breaks, so
/// each is kept until the client confirms it, and is sent again over the next connection.
/// </summary>
/// <param name="alreadyReceived">The number of messages that the client has received so far.</param>
internal sealed class Outbox(long alreadyReceived)
{
    private const int MaxBytes = 4_000_000;

    private readonly Lock _lock = new();
    private readonly Queue<byte[]> _unacked = new();
    private SocketConnection? _connection;
    private long _acked = alreadyReceived;
    private int _bytes;

    /// <summary>
    /// The number of messages received from the client. After reconnecting, the client sends all later ones again.
    /// </summary>
    public long Received { get; set; }

    public void Send(byte[] frame)
    {
        lock (_lock)
        {
            _unacked.Enqueue(frame);
            _bytes += frame.Length;
            while (_bytes > MaxBytes)
                DropOldest();
            _connection?.Write(frame);
        }
    }

    /// <summary>
    /// Deletes the messages that the client has received. Returns false if the client lacks messages that have already
    /// been deleted.
    /// </summary>
    public bool Confirm(long receivedCount)
    {
        lock (_lock)
        {
            if (receivedCount < _acked || receivedCount > _acked + _unacked.Count)
                return false;
            while (_acked < receivedCount)
                DropOldest();
            return true;
        }
    }

    /// <summary>Sends all messages over another connection from now on, beginning with the unconfirmed ones.</summary>
    public void SwitchTo(SocketConnection connection)
    {
        lock (_lock)
        {
            _connection = connection;
            foreach (var frame in _unacked)
                connection.Write(frame);
        }
    }

    private void DropOldest()
    {
        _bytes -= _unacked.Dequeue().Length;
        _acked++;
    }
}
