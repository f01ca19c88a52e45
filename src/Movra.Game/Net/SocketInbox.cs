using System.Collections.Concurrent;
using Movra.Protocol;

namespace Movra.Game;

/// <summary>
/// Reads the bodies of socket messages on another thread and dispatches them on the main thread, in the order in which
/// they came.
/// </summary>
internal sealed class SocketInbox(Component owner, Action<SocketFrame, JsonTree> dispatch)
{
    private const int MaxReportLength = 500;

    private readonly ConcurrentQueue<SocketFrame> _received = new();
    private readonly ConcurrentQueue<(SocketFrame Frame, JsonTree Body)> _read = new();
    private int _unread;
    private int _handedOver;

    public void Add(SocketFrame frame)
    {
        _received.Enqueue(frame);
        if (Interlocked.Increment(ref _unread) == 1)
            ThreadManager.RunAsync(static inbox => ((SocketInbox)inbox!).ReadAll(), this);
    }

    // One worker at a time keeps the order.
    private void ReadAll()
    {
        do
        {
            if (_received.TryDequeue(out var frame) && Read(frame) is { } body)
                HandOver(frame, body);
        }
        while (Interlocked.Decrement(ref _unread) > 0);
    }

    private void HandOver(SocketFrame frame, JsonTree body)
    {
        _read.Enqueue((frame, body));
        if (Interlocked.Exchange(ref _handedOver, 1) == 0)
            ThreadManager.RunOnMainThread(static inbox => ((SocketInbox)inbox!).ParseJsonTreeOverOnMainThread(), this);
    }

    private void ParseJsonTreeOverOnMainThread()
    {
        Volatile.Write(ref _handedOver, 0);
        while (_read.TryDequeue(out var message))
        {
            if (GlobalManager.isQuitting || owner.Object.IsDying)
                continue;
            try
            {
                dispatch(message.Frame, message.Body);
            }
            catch (Exception e)
            {
                GlobalManager.LogException(e);
            }
        }
    }

    /// <summary>Returns the body for the handlers; null if it can't be read, and the message is then dropped.</summary>
    internal static JsonTree? Read(SocketFrame frame)
    {
        try
        {
            return frame.Format == SocketFrame.Protobuf
                ? ParseJsonTreeOnThreadPb3(frame)
                : ParseJsonTreeOnThread(frame);
        }
        catch (Exception e)
        {
            var text = frame.Format == SocketFrame.Protobuf ? "" : frame.Text;
            GlobalManager.LogException(
                new InvalidDataException($"the body of socket message {frame.Number} can't be read: {e.Message}"),
                // Not by JsonTree.Create: only the main thread may use its pool.
                new JsonTree { ["msgNo"] = frame.Number, ["msg"] = text[..Math.Min(text.Length, MaxReportLength)] },
                isMainThread: false);
            return null;
        }
    }

    private static JsonTree ParseJsonTreeOnThread(SocketFrame frame) =>
        // Servers may send an empty object as an empty list.
        JsonTree.ParseReceived(frame.Text.Trim() is "" or "[]" or "null" ? "{}" : frame.Text)
        ?? throw new InvalidDataException("it is no JSON object");

    private static JsonTree? ParseJsonTreeOnThreadPb3(SocketFrame frame) =>
        SocketMessages.BodyOf(frame.Number) is { } body
            ? new JsonTree { ["info"] = body.Parser.ParseFrom(frame.Payload.Span) }
            : null;
}
