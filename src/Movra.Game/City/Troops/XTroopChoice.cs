namespace Movra.Game;

/// <summary>A list of soldier or trap types in which the player chooses how many of each to use.</summary>
public class XTroopChoice : XUIBehaviour
{
    private readonly OrderedDictionary<string, (SceneObject Row, XNumSelectProcessBar Count)> m_rows = [];
    private bool m_isLocked;

    public bool IsEmpty => m_rows.Count == 0;

    public int TotalChosen => m_rows.Values.Sum(static row => row.Count.curNum);

    public bool IsAllChosen => m_rows.Values.All(static row => row.Count.curNum == row.Count.maxNum);

    /// <summary>The chosen number of each listed type.</summary>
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

    /// <summary>
    /// Lists the given types, each with the maximum that can be chosen. The chosen numbers start at 0.
    /// </summary>
    /// <param name="onDismiss">Called when the player taps the dismiss button in a row; null hides the buttons.</param>
    public void Fill(IEnumerable<ID_Count> kinds, Action<string> onChanged, Action<ID_Count>? onDismiss)
    {
        m_rows.Clear();
        m_isLocked = false;
        xWidget<XList>("list").RefillByName([.. kinds], static kind => kind.id, (row, kind) =>
        {
            row.SetActive("locked", false);
            row.GetWidget<Sprite>("Icon").SetSpriteName("Rect" + TroopTable.Row(kind.id).GetString("head"));
            row.SetText("name", TroopTable.Name(kind.id));
            row.SetActive("DismissBtn", onDismiss != null);
            row.GetWidget<Button>("DismissBtn").SetListener(() => onDismiss!(kind));
            var count = row.SetUpCountSelector();
            count.SetNum(kind.count, XNumSelectProcessBar.NumDisplayFormat.Num_MaxNum, () =>
            {
                if (m_rows.ContainsKey(kind.id))
                    onChanged(kind.id);
            });
            count.SetNum(0);
            m_rows[kind.id] = (row, count);
        });
    }

    /// <summary>
    /// Runs an action that fills the list again, and then restores the player's choice as far as possible.
    /// </summary>
    public void RefillKeepingSelection(Action refill)
    {
        var (chosen, wasLocked) = (Chosen, m_isLocked);
        refill();
        if (wasLocked || m_isLocked)
            return;
        foreach (var id in m_rows.Keys.Where(chosen.ContainsKey))
            Choose(id, chosen.GetInt(id));
    }

    public void Choose(string id, int count) => m_rows[id].Count.SetNum(count);

    /// <summary>Sets how many more soldiers or traps can be chosen in total.</summary>
    public void SetRemainingTotal(int remaining)
    {
        foreach (var (_, count) in m_rows.Values)
            count.SetMaxIncrease(remaining);
    }

    public void ChooseAll(bool all)
    {
        foreach (var id in m_rows.Keys)
            Choose(id, all ? int.MaxValue : 0);
    }

    /// <summary>Prevents changes to the chosen numbers until the list is filled again.</summary>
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
