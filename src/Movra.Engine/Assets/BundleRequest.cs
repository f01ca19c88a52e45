using Movra.Engine.Web;

namespace Movra.Engine.Assets;

/// <summary>Loads a version of a bundle: from the disk cache if it is there, otherwise from the server.</summary>
public sealed class BundleRequest : IOperation
{
    private readonly WebRequest _request;
    private readonly int _size;
    private float _progress;

    /// <param name="hash">128-bit hash of the version in hexadecimal digits.</param>
    /// <param name="size">Size of the version in bytes; 0 if unknown.</param>
    public BundleRequest(string url, string hash, int size = 0)
    {
        _size = size;
        _request = WebRequest.Get(url);
        _request.UseCache = true;
        _request.CacheVersion = hash;
        _request.Progressed = (received, total) => _progress = total > 0 ? (float)received / total : 0;
        _request.Send(OpenBundle);
    }

    /// <summary>How much of the file has been downloaded, from 0 to 1.</summary>
    public float Progress => IsDone ? 1 : _progress;

    public bool IsDone { get; private set; }

    /// <summary>Why the request failed; empty otherwise.</summary>
    public string Error { get; private set; } = "";

    /// <summary>The bundle; null until it is loaded, and after a failure.</summary>
    public AssetBundle? Bundle { get; private set; }

    /// <summary>Whether this version of the bundle is in the disk cache.</summary>
    public static bool IsCached(string url, string hash) => WebService.Current.Cache.Has(url, hash);

    public void Abort() => _request.Abort();

    private void OpenBundle(WebRequest request)
    {
        Error = request.Error;
        if (request.IsSuccess)
        {
            try
            {
                Bundle = new AssetBundle(request.Bytes);
                // Uses a file of a different size this time, but removes it from the cache, because the server still
                // sends the previous version.
                if (_size > 0 && request.Bytes.Length != _size)
                    WebService.Current.Cache.Remove(request.Url, request.CacheVersion);
            }
            catch (InvalidDataException e)
            {
                // Removes the broken file, because the next request would get it from the cache again.
                WebService.Current.Cache.Remove(request.Url, request.CacheVersion);
                Error = $"{request.Url} is no bundle: {e.Message}";
            }
        }
        IsDone = true;
    }
}
