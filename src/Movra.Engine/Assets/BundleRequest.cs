using Movra.Engine.Web;

namespace Movra.Engine.Assets;

/// <summary>
/// Fetches a bundle by its address and version: from the disk when it is there in that version, otherwise from the
/// server.
/// </summary>
public sealed class BundleRequest : IOperation
{
    private readonly WebRequest _request;
    private readonly int _size;
    private float _progress;

    /// <param name="hash">The version's 128-bit hash as hexadecimal digits.</param>
    /// <param name="size">The version's bytes; 0 if nobody knows.</param>
    public BundleRequest(string url, string hash, int size = 0)
    {
        _size = size;
        _request = WebRequest.Get(url);
        _request.UseCache = true;
        _request.CacheVersion = hash;
        _request.Progressed = (received, total) => _progress = total > 0 ? (float)received / total : 0;
        _request.Send(Open);
    }

    /// <summary>The part of the file that has come, from 0 to 1.</summary>
    public float Progress => IsDone ? 1 : _progress;

    public bool IsDone { get; private set; }

    /// <summary>Why there is no bundle; empty otherwise.</summary>
    public string Error { get; private set; } = "";

    /// <summary>The bundle once it is there.</summary>
    public AssetBundle? Bundle { get; private set; }

    /// <summary>True when that version can be had without the server.</summary>
    public static bool IsCached(string url, string hash) => WebService.Current.Cache.Has(url, hash);

    public void Abort() => _request.Abort();

    private void Open(WebRequest answer)
    {
        Error = answer.Error;
        if (answer.IsSuccess)
        {
            try
            {
                Bundle = new AssetBundle(answer.Bytes);
                // A server in the middle of an update may still have the file of the version before: it does for once.
                if (_size > 0 && answer.Bytes.Length != _size)
                    WebService.Current.Cache.Remove(answer.Url, answer.CacheVersion);
            }
            catch (InvalidDataException e)
            {
                // Otherwise the next request would get the same from the disk.
                WebService.Current.Cache.Remove(answer.Url, answer.CacheVersion);
                Error = $"{answer.Url} is no bundle: {e.Message}";
            }
        }
        IsDone = true;
    }
}
