using System.Collections.Concurrent;
using Movra.Protocol;

namespace Movra.Game;

/// <summary>
/// Reads the bodies of socket messages on another thread, then dispatches them on the main thread in the order of their
/// arrival.
/// </summary>
internal sealed class SocketInbox(Component owner, Action<SocketFrame, JsonTree> dispatch)
{
    private const int MaxReportLength = 500;

    private readonly ConcurrentQueue<SocketFrame> _received = new();
    private readonly ConcurrentQueue<(SocketFrame Frame, JsonTree Body)> _parsed = new();
    private int _unparsedCount;
    private int _isDispatchScheduled;

    public void Add(SocketFrame frame)
    {
        _received.Enqueue(frame);
        if (Interlocked.Increment(ref _unparsedCount) == 1)
            ThreadManager.RunAsync(static inbox => ((SocketInbox)inbox!).ParseAll(), this);
    }

    // Runs on only one thread at a time, which keeps the messages in order.
    private void ParseAll()
    {
        do
        {
            if (_received.TryDequeue(out var frame) && ParseBody(frame) is { } body)
                PassToMainThread(frame, body);
        }
        while (Interlocked.Decrement(ref _unparsedCount) > 0);
    }

    private void PassToMainThread(SocketFrame frame, JsonTree body)
    {
        _parsed.Enqueue((frame, body));
        if (Interlocked.Exchange(ref _isDispatchScheduled, 1) == 0)
            ThreadManager.RunOnMainThread(static inbox => ((SocketInbox)inbox!).ParseJsonTreeOverOnMainThread(), this);
    }

    // Dispatches the messages whose bodies have been read.
    private void ParseJsonTreeOverOnMainThread()
    {
        Volatile.Write(ref _isDispatchScheduled, 0);
        while (_parsed.TryDequeue(out var message))
        {
            if (GlobalManager.isQuitting || owner.Object.IsBeingDestroyed)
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

    /// <summary>Returns the message's body, or null if it can't be read. The message is then dropped.</summary>
    internal static JsonTree? ParseBody(SocketFrame frame)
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
                // Don't use JsonTree.Create here: only the main thread may use its pool.
                new JsonTree { ["msgNo"] = frame.Number, ["msg"] = text[..Math.Min(text.Length, MaxReportLength)] },
                isMainThread: false);
            return null;
        }
    }

    private static JsonTree ParseJsonTreeOnThread(SocketFrame frame) =>
        // Read an empty text, an empty list and null as an empty object, because some servers send these instead.
        JsonTree.ParseReceived(frame.Text.Trim() is "" or "[]" or "null" ? "{}" : frame.Text)
        ?? throw new InvalidDataException("it is no JSON object");

    private static JsonTree? ParseJsonTreeOnThreadPb3(SocketFrame frame) =>
        SocketMessages.GetBodyType(frame.Number) is { } body
            ? new JsonTree { ["info"] = body.Parser.ParseFrom(frame.Payload.Span) }
            : null;
}
