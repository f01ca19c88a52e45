namespace Movra.Game;

/// <summary>The plain HTTP client.</summary>
public class HttpController : XSmartBehaviour
{
    /// <summary>A step routine that sends bytes as a file field; its result is a <see cref="PostResult"/>.</summary>
    public IEnumerator UploadAsync(string url, string key, byte[] bytes)
    {
        var request = WebRequest.Post(url).Field(key, bytes).Send();
        yield return request;
        yield return new PostResult(request.IsSuccess ? "ok" : request.Error, request.Text);
    }
}
