namespace Movra.Game;

public partial class XNumSelectProcessBar
{
    private static readonly string[] s_resources = [EnumGameID.gold, EnumGameID.wood, EnumGameID.stone, EnumGameID.rice,
        EnumGameID.iron];

    private readonly Dictionary<string, long> m_missing = [];

    private JsonTree m_unitCost = JsonTree.Empty;
    private JsonTree m_ownedResources = JsonTree.Empty;
    private int m_secondsPerUnit;

    /// <summary>
    /// Whether the cost of the selected quantity is shown below "ResInfo". Resources that the player lacks are red.
    /// </summary>
    public bool resUpdate { get; set; }

    public void UpdateRes()
    {
        foreach (var code in s_resources)
        {
            if (m_unitCost.ContainsKey(code))
                UpdateResColor(code, CostLabel(code), (long)m_unitCost.GetInt(code) * curNum, AddButton(code));
        }
        FindWidget<Label>("NeedDiamond").SetInt(curNum);
        if (FindWidget<Label>("VipTime") is { } time)
        {
            var seconds = curNum * m_secondsPerUnit;
            time.Text = XCountdown.GetTimeString(XCountdown.GetModeBySeconds(seconds), seconds, "", "");
        }
    }

    /// <summary>
    /// Shows the cost of one resource. If the player has too little, the cost is red and the button for getting more is
    /// visible.
    /// </summary>
    public void UpdateResColor(string code, Label? label, long cost, SceneObject? addButton)
    {
        var missing = m_missing[code] = Math.Max(0, cost - m_ownedResources.GetInt64(code));
        var text = LocalizationMgr.FormatNumberByResource(cost);
        if (label != null)
            label.Text = missing > 0 ? $"[C83B3B]{text}[-]" : text;
        if (addButton != null)
            addButton.SetActive(missing > 0);
    }

    /// <summary>
    /// Does nothing, because <see cref="UpdateResColor"/> already shows and hides the buttons for getting more.
    /// </summary>
    public void UpdateAddResObj()
    {
    }

    private void SetCosts(JsonTree? unitCost, JsonTree? ownedResources, int secondsPerUnit)
    {
        m_unitCost = unitCost ?? JsonTree.Empty;
        m_ownedResources = ownedResources ?? JsonTree.Empty;
        m_secondsPerUnit = secondsPerUnit;
        m_missing.Clear();
        foreach (var code in s_resources)
        {
            CostLabel(code).SetInt(0);
            AddButton(code)?.SetActive(false);
            AddButton(code).SetListener(() =>
                UIUseResourceItems.ShowUI(code, (int)Math.Min(int.MaxValue, m_missing.GetValueOrDefault(code)), null));
        }
    }

    private Label? CostLabel(string code) => FindChild("ResInfo").FindWidget<Label>(code);

    private SceneObject? AddButton(string code) => FindChild("ResInfo")?.FindSubObjectRecursive(code + "Icon/Add");
}
