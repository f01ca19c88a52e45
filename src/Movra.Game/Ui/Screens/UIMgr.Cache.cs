namespace Movra.Game;

public partial class UIMgr
{
    /// <summary>How many hidden screens stay cached, not counting those in the history.</summary>
    private const int s_uiCacheCount = 20;

    /// <summary>All screens that have been opened, the most recent at the end.</summary>
    private readonly List<XUI> m_recentlyUseUIList = [];

    /// <summary>Logs which screens have been opened, for debugging.</summary>
    public void DebugShowUIRecentlyUIs()
    {
        var lines =
            m_recentlyUseUIList.Select(static ui => ui == null ? "xui is null\n" : $"recently ui:{ui.uiName}\n");
        Log.Info($"show recently ui:{string.Concat(lines)}show recently ui finish");
    }

    private void AddUIRecentlyUse(XUI ui)
    {
        m_recentlyUseUIList.Remove(ui);
        m_recentlyUseUIList.Add(ui);
    }

    /// <summary>Destroys hidden screens that exceed the size of the cache, the least recently opened first.</summary>
    private void FreeNotActivateUIResource()
    {
        if (m_recentlyUseUIList.Count <= s_uiCacheCount)
            return;
        m_recentlyUseUIList.RemoveAll(static ui => ui == null);
        var idle = m_recentlyUseUIList.FindAll(static ui =>
            !ui.Object.ActiveSelf && !UIOpenRecordMgr.instance.IsInHistoryList(ui));
        foreach (var ui in idle.SkipLast(s_uiCacheCount))
            DestoryUI(ui);
    }
}
