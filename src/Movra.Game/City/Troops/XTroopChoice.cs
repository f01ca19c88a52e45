namespace Movra.Game;

/// <summary>A list of kinds of soldiers or traps, in which the player chooses how many of each.</summary>
public class XTroopChoice : XUIBehaviour
{
    private readonly OrderedDictionary<string, (SceneObject Row, XNumSelectProcessBar Count)> m_rows = [];
    private bool m_isLocked;

    public bool IsEmpty => m_rows.Count == 0;

    public int Total => m_rows.Values.Sum(static row => row.Count.curNum);

    public bool HasAll => m_rows.Values.All(static row => row.Count.curNum == row.Count.maxNum);

    /// <summary>The count of every listed kind.</summary>
    public JsonTree Chosen
    {
        get
        {
            var chosen = new JsonTree();
            foreach (var (id, row) in m_rows)
                chosen[id] = row.Count.curNum;
            return chosen;
        }
    }

    /// <summary>Lists kinds with the most that can be chosen of each; none is chosen yet.</summary>
    /// <param name="dismiss">What the button of a row does with its kind; null for rows without one.</param>
    public void Fill(IEnumerable<ID_Count> kinds, Action<string> changed, Action<ID_Count>? dismiss)
    {
        m_rows.Clear();
        m_isLocked = false;
        xWidget<XList>("list").RefillByName([.. kinds], static kind => kind.id, (row, kind) =>
        {
            row.SetActive("locked", false);
            row.GetWidget<Sprite>("Icon").SetSpriteName("Rect" + TroopRules.Row(kind.id).GetString("head"));
            row.SetText("name", TroopRules.Name(kind.id));
            row.SetActive("DismissBtn", dismiss != null);
            row.GetWidget<Button>("DismissBtn").SetListener(() => dismiss!(kind));
            var count = row.CountSelector();
            count.SetNum(kind.count, XNumSelectProcessBar.NumDisplayFormat.Num_MaxNum, () =>
            {
                if (m_rows.ContainsKey(kind.id))
                    changed(kind.id);
            });
            count.SetNum(0);
            m_rows[kind.id] = (row, count);
        });
    }

    /// <summary>Has the list filled anew. What the player was choosing stays, as far as it can.</summary>
    public void KeepSelection(Action fill)
    {
        var (chosen, wasLocked) = (Chosen, m_isLocked);
        fill();
        if (wasLocked || m_isLocked)
            return;
        foreach (var id in m_rows.Keys.Where(chosen.ContainsKey))
            Choose(id, chosen.GetInt(id));
    }

    public void Choose(string id, int count) => m_rows[id].Count.SetNum(count);

    /// <summary>Tells how many more may be chosen of all kinds together.</summary>
    public void SetRoom(int room)
    {
        foreach (var (_, count) in m_rows.Values)
            count.SetRoom(room);
    }

    public void ChooseAll(bool all)
    {
        foreach (var id in m_rows.Keys)
            Choose(id, all ? int.MaxValue : 0);
    }

    /// <summary>Leaves the counts as they are until the list is filled again.</summary>
    public void Lock()
    {
        m_isLocked = true;
        foreach (var (row, _) in m_rows.Values)
        {
            row.SetActive("DismissBtn", false);
            row.SetActive("locked", true);
            row.GetWidget<Button>("Add").SetEnabled(false);
            row.GetWidget<Button>("Reduce").SetEnabled(false);
        }
    }
}
