namespace Movra.Game;

/// <summary>Loads a zip bundle, which contains texts and binary files.</summary>
public sealed class WaitForLoadZipAsset(string root, JsonTree record) : IWaitForLoadAssetBundle(root, record)
{
    private const float SlowLoadSeconds = 90;

    private readonly Dictionary<string, string> m_zipEntrys = [];
    private ZipSource? m_zf;
    private float m_downloadProgress;

    public override float progress => state switch
    {
        STATE.LOADING => m_downloadProgress,
        STATE.LOADED => 1,
        _ => 0,
    };

    /// <summary>
    /// Reads a file as a <see cref="ZipText"/> or <see cref="ZipBinary"/>. Each call creates a new object, so callers
    /// should keep it if they need it again.
    /// </summary>
    public override T? LoadAsset<T>(string name) where T : class
    {
        if (m_zf == null || !m_zipEntrys.TryGetValue(Path.GetFileNameWithoutExtension(name), out var entry))
            return null;
        if (typeof(T) == typeof(ZipText))
            return m_zf.Read(entry) is { } text ? new ZipText { text = new TextAsset(text).Text } as T : null;
        if (typeof(T) == typeof(ZipBinary))
            return m_zf.Read(entry) is { } bytes ? new ZipBinary { bytes = bytes } as T : null;
        return null;
    }

    public override IEnumerator StartLoad()
    {
        state = STATE.LOADING;
        Log.Info("Loading zip Bundle:" + resourceDownUrl);
        var request = WebRequest.Get(resourceDownUrl);
        request.UseCache = true;
        request.CacheVersion = hash;
        request.Progressed = (received, total) => m_downloadProgress = total > 0 ? (float)received / total : 0;
        request.Send();
        var reportTime = Time.Now + SlowLoadSeconds;
        while (!request.IsDone)
        {
            if (Time.Now > reportTime)
            {
                reportTime = float.MaxValue;
                Report(resName + ".zip load timeout 90S");
            }
            yield return null;
        }
        if (request.IsSuccess)
            OpenArchive(request);
        else if (request.State == WebRequestState.Finished)
        {
            var status = $"{request.StatusCode}-{request.StatusMessage}";
            Fail($"Network error. Please check and try again. Status Code: {status},\n url:{resourceDownUrl}");
            GlobalManager.LogError(error);
        }
        else
        {
            Fail(WaitForDownloadFile.DescribeResult(request));
            Report(error);
        }
    }

    public override void Dispose()
    {
        m_zf?.Dispose();
        m_zf = null;
    }

    private static void Report(string message) => GlobalManager.LogException(new IOException(message));

    private void OpenArchive(WebRequest response)
    {
        Log.Info($"AssetBundle downloaded! Loaded from local cache: {response.IsFromCache}, {resourceDownUrl}");
        try
        {
            m_zf = new ZipSource(response.Bytes);
            if (!response.IsFromCache)
                m_zf.VerifyChecksums();
            foreach (var path in m_zf.Paths)
                m_zipEntrys[Path.GetFileNameWithoutExtension(path)] = path;
            state = STATE.LOADED;
        }
        catch (InvalidDataException e)
        {
            // Remove the damaged file from the cache, so that the next attempt downloads it again.
            WebService.Current.Cache.Remove(resourceDownUrl, hash);
            Fail($"{resName} is not a complete zip archive: {e.Message}");
            GlobalManager.LogError(error);
        }
    }
}
