/*
 * Acts out one fault on an HTTP response. Faults that replace the reply are finished here, without
 * carrying out the request; the others return false and leave the response untouched.
 */
namespace Movra.Server;

internal static class FaultyReplies
{
    private const int HugeLength = 100_000_000;

    /// <summary>
    /// Simulates a fault in the reply to an HTTP request. Returns false if the caller still has to handle the request.
    /// </summary>
    public static async Task<bool> Reply(HttpContext context, Fault fault)
    {
        var response = context.Response;
        switch (fault)
        {
            case Fault.SlowReply slow:
                await Task.Delay(slow.Delay, context.RequestAborted);
                return false;
            // Nothing is written for these two, so the caller must act on them itself.
            case Fault.LostReply or Fault.ErrorCode:
                return false;
            case Fault.NoReply:
                // Waits until the client disconnects. The empty continuation absorbs the
                // cancellation, so the method returns true instead of throwing.
                await Task.Delay(Timeout.Infinite, context.RequestAborted)
                    .ContinueWith(_ => { }, TaskScheduler.Default);
                break;
            case Fault.Closed:
                context.Abort();
                break;
            case Fault.HttpStatus status:
                response.StatusCode = status.Code;
                break;
            case Fault.Text text:
                await response.WriteAsync(text.Body);
                break;
            case Fault.TruncatedReply or Fault.HugeReply:
                // Only 27 bytes follow, fewer than either length announces.
                response.ContentLength = fault is Fault.HugeReply ? HugeLength : 100;
                await response.WriteAsync("""{"msg":"ok","info":{"name":""");
                // Without this, aborting could discard the bytes before they are sent.
                await response.Body.FlushAsync();
                context.Abort();
                break;
            default:
                throw new InvalidOperationException($"{fault} is impossible in an HTTP reply");
        }
        return true;
    }
}
