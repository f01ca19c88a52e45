namespace Movra.Game;

/// <summary>Lets the player select the buff by which a list is filtered, or none.</summary>
public class UIEffectSelectWin : LordScreen
{
    private List<string> m_effects = [];
    private UIEventCallback? m_cb;
    private string? _selectedBuff;

    /// <param name="cb">Receives the selected buff as "select"; it is empty for no filter.</param>
    public static void Show(List<string> effects, string? cur_select, UIEventCallback cb) =>
        Open("EffectSelectWinUI", "effects", effects, "cur_select", cur_select, "cb", cb);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        (m_effects, m_cb) = (e.ps.GetStringList("effects"), e.ps.GetUIEventCallback("cb"));
        if (e.ps.ContainsKey("effects") && m_cb is not null)
        {
            UpdateList(e.ps.GetString("cur_select", null));
            return;
        }
        Log.Error("m_effects == null || m_cb == null");
        CloseUI();
    }

    public void UpdateList(string? cur_select_name)
    {
        // Selects nothing if the caller's current buff isn't in the list.
        _selectedBuff = m_effects.Find(effect => effect == cur_select_name);
        List("xlist").Fill(m_effects.Prepend(""), (row, effect) =>
        {
            row.SetTextKey("Label", effect.Length == 0 ? "word_notfilter" : "buff_name_" + effect);
            row.SetActive("check", effect == cur_select_name);
            row.SetListener(() => UpdateList(effect));
        });
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("Enter", () =>
        {
            m_cb?.Invoke(JsonTree.Create("select", _selectedBuff ?? ""));
            CloseUI();
        });
    }
}
