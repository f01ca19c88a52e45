namespace Movra.Game;

/// <summary>
/// A list of checkboxes with a "select all" box, and buttons that are enabled only while a row is checked.
/// </summary>
public sealed class CheckboxList
{
    private readonly List<(string Id, Toggle Box)> m_rows = [];
    private readonly Toggle m_selectAll;
    private readonly Button[] m_buttons;

    public CheckboxList(Toggle all, params Button[] buttons)
    {
        (m_selectAll, m_buttons) = (all, buttons);
        all.Handlers.Add(isTicked =>
        {
            foreach (var (_, box) in m_rows)
                box.SetSilently(isTicked);
            UpdateButtons();
        });
    }

    public List<string> Checked => [.. m_rows.Where(static row => row.Box.Value).Select(static row => row.Id)];

    public void Clear(bool checkAll)
    {
        m_rows.Clear();
        m_selectAll.SetSilently(checkAll);
        UpdateButtons();
    }

    public void Add(string id, Toggle box)
    {
        m_rows.Add((id, box));
        box.SetSilently(m_selectAll.Value);
        box.Handlers.Clear();
        box.Handlers.Add(_ =>
        {
            m_selectAll.SetSilently(m_rows.TrueForAll(static row => row.Box.Value));
            UpdateButtons();
        });
        UpdateButtons();
    }

    /// <summary>Refills the list and keeps the player's selection. New rows start unchecked.</summary>
    public void RefillKeepingSelection(Action fill)
    {
        var (checkedIds, wasAllSelected) = (Checked, m_selectAll.Value);
        fill();
        foreach (var (id, box) in m_rows)
            box.SetSilently(checkedIds.Contains(id));
        m_selectAll.SetSilently(m_rows.Count == 0 ? wasAllSelected : m_rows.TrueForAll(static row => row.Box.Value));
        UpdateButtons();
    }

    private void UpdateButtons()
    {
        foreach (var button in m_buttons)
            button.SetEnabled(m_rows.Exists(static row => row.Box.Value));
    }
}
