namespace Movra.Game;

/// <summary>An entry in the history of screens: a screen, its arguments and the screens opened on top of it.</summary>
public sealed class UIOpenRecord(string uiName, JsonTree? cfg)
{
    private readonly List<UIOpenRecord> m_subUIOpenRecords = [];

    public string uiName { get; } = uiName;

    /// <summary>The arguments of the screen.</summary>
    public JsonTree? cfg { get; private set; } = cfg;

    /// <summary>Adds a record. If the last record is of the same screen, only replaces its arguments.</summary>
    public static void AddUIOpenRecord(List<UIOpenRecord> list, string uiName, JsonTree? cfg)
    {
        if (list.Count > 0 && list[^1].uiName == uiName)
            list[^1].cfg = cfg;
        else
            list.Add(new UIOpenRecord(uiName, cfg));
    }

    /// <summary>Removes the oldest record of a screen.</summary>
    public static void RemoveUIOpenRecord(List<UIOpenRecord>? list, string uiName)
    {
        if (list?.FindIndex(record => record.uiName == uiName) is { } index and >= 0)
            list.RemoveAt(index);
    }

    public void AddSubUI(string name, JsonTree? cfg) => AddUIOpenRecord(m_subUIOpenRecords, name, cfg);

    public void RemoveSubUI(string uiName) => RemoveUIOpenRecord(m_subUIOpenRecords, uiName);

    /// <summary>Removes and returns the record of the screen opened last on top of this one.</summary>
    public UIOpenRecord? PopSubUI()
    {
        if (m_subUIOpenRecords is not [.., var top])
            return null;
        m_subUIOpenRecords.RemoveAt(m_subUIOpenRecords.Count - 1);
        return top;
    }

    public bool Contains(XUI ui) =>
        uiName == ui.uiName || m_subUIOpenRecords.Exists(record => record.uiName == ui.uiName);
}
