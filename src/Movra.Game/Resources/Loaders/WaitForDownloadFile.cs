using System.Text;

namespace Movra.Game;

/// <summary>Fetches an address into memory.</summary>
public sealed class WaitForDownloadFile(string url) : IWaitForLoad
{
    /// <summary>Manifests, notices and pictures of heads are far smaller.</summary>
    private const int MaxBytes = 64 << 20;

    private static ReadOnlySpan<byte> Utf8Mark => [0xEF, 0xBB, 0xBF];

    public string resourceDownUrl => url;

    /// <summary>Null unless the download succeeded.</summary>
    public string? text { get; private set; }

    public byte[]? bytes { get; private set; }

    public override float progress => state == STATE.LOADED ? 1 : 0;

    public override IEnumerator StartLoad()
    {
        state = STATE.LOADING;
        Log.Info("WaitForDownloadFile " + url);
        var request = WebRequest.Get(url);
        request.MaxBytes = MaxBytes;
        yield return request.Send();
        if (request.IsSuccess)
        {
            bytes = request.Bytes;
            text = bytes.Length > 3 && bytes.AsSpan().StartsWith(Utf8Mark)
                ? Encoding.UTF8.GetString(bytes.AsSpan(3))
                : request.Text;
            state = STATE.LOADED;
            Log.Info("WaitForDownloadFile OK " + url);
            yield break;
        }
        var answer = request.StatusCode > 0 ? request.StatusMessage + request.StatusCode : "null resp";
        Fail(answer + DescribeEnd(request));
        Log.Info($"WaitForDownloadFile error {error},{url}\n{request.Exception?.StackTrace}".TrimEnd());
    }

    /// <summary>Players read this: where in the code it happened is for the log only.</summary>
    internal static string DescribeEnd(WebRequest request) => request.State switch
    {
        WebState.Finished => "Request Finished Successfully!\n" + request.Text,
        WebState.Error => "Request Finished with Error! " + (request.Exception?.Message ?? "No Exception"),
        _ => request.Error,
    };
}
