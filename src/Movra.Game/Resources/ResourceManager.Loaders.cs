namespace Movra.Game;

// Runs the loaders, each in its own routine.
public partial class ResourceManager
{
    private static readonly List<IWaitForLoad> m_waitingList = [];
    private static readonly HashSet<string> m_waitingAssetMap = [];

    /// <summary>
    /// Starts a loader. If another loader is already loading the same asset, this one only starts with the next update.
    /// </summary>
    public static void ScheduleWaitForRequest(IWaitForLoad loader)
    {
        if (loader.state == IWaitForLoad.STATE.LOADED)
            return;
        m_waitingList.Add(loader);
        if (loader.assetPath is { Length: > 0 } path && !m_waitingAssetMap.Add(path))
            return;
        loader.Run(instance);
    }

    /// <summary>Starts downloading a file into memory.</summary>
    public static WaitForDownloadFile DownloadFile(string url)
    {
        var download = new WaitForDownloadFile(url);
        ScheduleWaitForRequest(download);
        return download;
    }

    private static void UpdateLoaders()
    {
        // No foreach, because loaders may add others to the list.
        for (var i = 0; i < m_waitingList.Count; i++)
        {
            if (m_waitingList[i].state == IWaitForLoad.STATE.UNLOADED)
                m_waitingList[i].Run(instance);
            else
                m_waitingList[i].FailIfStopped();
        }
        for (var i = m_waitingList.Count - 1; i >= 0; i--)
        {
            if (!m_waitingList[i].isLoadOver)
                continue;
            if (m_waitingList[i].assetPath is { } path)
                m_waitingAssetMap.Remove(path);
            m_waitingList.RemoveAt(i);
        }
    }
}
