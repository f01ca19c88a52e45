namespace Movra.Server;

/// <summary>
/// The messages for a player's client, whichever connection it uses. Messages can be lost when a connection breaks. So
/// each is kept until the client confirms it, and is sent again over the next connection. If too many are waiting, the
/// oldest are deleted.
/// </summary>
/// <param name="alreadyReceived">The number of messages that the client has received so far.</param>
internal sealed class Outbox(long alreadyReceived)
{
    private const int MaxBytes = 4_000_000;

    private readonly Lock _lock = new();
    private readonly Queue<byte[]> _unacked = new();
    private SocketConnection? _connection;
    private long _ackedCount = alreadyReceived;
    private int _unackedBytes;

    /// <summary>
    /// The number of messages received from the client. After reconnecting, the client is told this number, and sends
    /// all later messages again.
    /// </summary>
    public long ReceivedCount { get; set; }

    public void Send(byte[] frame)
    {
        lock (_lock)
        {
            _unacked.Enqueue(frame);
            _unackedBytes += frame.Length;
            while (_unackedBytes > MaxBytes)
                DropOldest();
            _connection?.Enqueue(frame);
        }
    }

    /// <summary>
    /// Deletes the messages that the client has received. Returns false if the number is impossible, or if messages
    /// that the client lacks have already been deleted.
    /// </summary>
    public bool Acknowledge(long receivedCount)
    {
        lock (_lock)
        {
            if (receivedCount < _ackedCount || receivedCount > _ackedCount + _unacked.Count)
                return false;
            while (_ackedCount < receivedCount)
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
                connection.Enqueue(frame);
        }
    }

    private void DropOldest()
    {
        _unackedBytes -= _unacked.Dequeue().Length;
        _ackedCount++;
    }
}
