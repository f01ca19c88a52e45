namespace Movra.Game;

public partial class XNumSelectProcessBar
{
    private static readonly string[] s_resources = [EnumGameID.gold, EnumGameID.wood, EnumGameID.stone, EnumGameID.rice, EnumGameID.iron];

    private readonly Dictionary<string, long> m_missing = [];

    private JsonTree m_resConsume = JsonTree.Empty;
    private JsonTree m_selfRes = JsonTree.Empty;
    private int m_trainTime;

    /// <summary>Shows below "ResInfo" what the chosen number costs, in red what the player lacks.</summary>
    public bool resUpdate { get; set; }

    public void UpdateRes()
    {
        foreach (var code in s_resources)
        {
            if (!m_resConsume.ContainsKey(code))
                continue;
            var total = (long)m_resConsume.GetInt(code) * curNum;
            var missing = m_missing[code] = Math.Max(0, total - m_selfRes.GetInt64(code));
            if (Object.GetWidget<Label>("ResInfo/" + code) is { } label)
            {
                var text = LocalizationMgr.FormatNumberByResource(total);
                label.Text = missing > 0 ? $"[C83B3B]{text}[-]" : text;
            }
            AddButton(code)?.SetActive(missing > 0);
        }
        xLabel("NeedDiamond").SetInt(curNum);
        if (xLabel("VipTime") is { } time)
        {
            var seconds = curNum * m_trainTime;
            time.Text = XCountdown.GetTimeString(XCountdown.GetModeBySeconds(seconds), seconds, "", "");
        }
    }

    private void SetCosts(JsonTree? consumeCfg, JsonTree? selfRes, int trainTime)
    {
        (m_resConsume, m_selfRes, m_trainTime) = (consumeCfg ?? JsonTree.Empty, selfRes ?? JsonTree.Empty, trainTime);
        m_missing.Clear();
        foreach (var code in s_resources)
        {
            Object.GetWidget<Label>("ResInfo/" + code).SetInt(0);
            AddButton(code).SetListener(() => UIUseResourceItems.ShowUI(code, (int)Math.Min(int.MaxValue, m_missing.GetValueOrDefault(code)), null));
        }
    }

    private SceneObject? AddButton(string code) => Object.FindSubObjectRecursive($"ResInfo/{code}Icon/Add");
}
