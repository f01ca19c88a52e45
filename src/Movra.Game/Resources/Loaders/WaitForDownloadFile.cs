using System.Text;

namespace Movra.Game;

/// <summary>Downloads a file into memory.</summary>
public sealed class WaitForDownloadFile(string url) : IWaitForLoad
{
    /// <summary>The largest download allowed. Manifests, notices and portraits are far smaller.</summary>
    private const int MaxBytes = 64 << 20;

    private static ReadOnlySpan<byte> Utf8ByteOrderMark => [0xEF, 0xBB, 0xBF];

    public string resourceDownUrl => url;

    /// <summary>The downloaded text; null unless the download succeeded.</summary>
    public string? text { get; private set; }

    public byte[]? bytes { get; private set; }

    public override float progress => state == STATE.LOADED ? 1 : 0;

    public override IEnumerator StartLoad()
    {
        state = STATE.LOADING;
        Log.Info("WaitForDownloadFile " + url);
        var request = WebRequest.Get(url);
        request.MaxReplyBytes = MaxBytes;
        yield return request.Send();
        if (request.IsSuccess)
        {
            bytes = request.Bytes;
            text = bytes.Length > 3 && bytes.AsSpan().StartsWith(Utf8ByteOrderMark)
                ? Encoding.UTF8.GetString(bytes.AsSpan(3))
                : request.Text;
            state = STATE.LOADED;
            Log.Info("WaitForDownloadFile OK " + url);
            yield break;
        }
        var status = request.StatusCode > 0 ? request.StatusMessage + request.StatusCode : "null resp";
        Fail(status + DescribeResult(request));
        Log.Info($"WaitForDownloadFile error {error},{url}\n{request.Exception?.StackTrace}".TrimEnd());
    }

    /// <summary>Describes how a request ended. Leaves out the stack trace, because players read this text.</summary>
    internal static string DescribeResult(WebRequest request) => request.State switch
    {
        WebRequestState.Finished => "Request Finished Successfully!\n" + request.Text,
        WebRequestState.Error => "Request Finished with Error! " + (request.Exception?.Message ?? "No Exception"),
        _ => request.Error,
    };
}
