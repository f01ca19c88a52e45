namespace Movra.Game;

public partial class UIMgr
{
    /// <summary>How many hidden screens stay cached, not counting those in the history.</summary>
    private const int MaxCachedScreens = 20;

    /// <summary>The screens that have been opened and not destroyed, the most recent at the end.</summary>
    private readonly List<XUI> m_recentScreens = [];

    /// <summary>Logs which screens have been opened, for debugging.</summary>
    public void DebugShowUIRecentlyUIs()
    {
        var lines =
            m_recentScreens.Select(static ui => ui == null ? "xui is null\n" : $"recently ui:{ui.uiName}\n");
        Log.Info($"show recently ui:{string.Concat(lines)}show recently ui finish");
    }

    private void MarkAsMostRecent(XUI ui)
    {
        m_recentScreens.Remove(ui);
        m_recentScreens.Add(ui);
    }

    /// <summary>Destroys hidden screens that exceed the size of the cache, the least recently opened first.</summary>
    private void DestroyExcessScreens()
    {
        if (m_recentScreens.Count <= MaxCachedScreens)
            return;
        m_recentScreens.RemoveAll(static ui => ui == null);
        var idle = m_recentScreens.FindAll(static ui =>
            !ui.Object.ActiveSelf && !UIOpenRecordMgr.instance.IsInHistoryList(ui));
        foreach (var ui in idle.SkipLast(MaxCachedScreens))
            DestoryUI(ui);
    }
}
