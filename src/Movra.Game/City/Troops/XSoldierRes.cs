namespace Movra.Game;

/// <summary>
/// A row of costs, each next to the amount that the player has. A plus button offers items if a resource is short.
/// </summary>
public class XSoldierRes : XUIBehaviour
{
    private const int TwoLineFontSize = 16;

    private static readonly string[] s_codes = ["G", "W", "S", "R", "I"];

    private JsonTree m_totals = JsonTree.Empty;
    private int m_fontSize;

    /// <summary>
    /// Called when the player's resources change, because the price in diamonds depends on what is missing.
    /// </summary>
    [NotInTemplate]
    public StdCallbackFunc? ResourcesChanged { get; set; }

    private static ZubItemController Items => GlobalManager.main_actor!.GetZubItemController();

    /// <summary>Shows the cost of a number of soldiers or traps.</summary>
    /// <param name="needRes">The cost of a single soldier or trap.</param>
    public void UpdateView(int soldierNum, JsonTree needRes)
    {
        var totals = new JsonTree();
        foreach (var code in needRes.Keys)
            totals[code] = TroopRule.Cost(needRes.GetFloat(code), soldierNum);
        ShowTotals(totals, keepsCells: soldierNum == 0);
    }

    /// <param name="keepsCells">Whether visible cells stay visible if their cost drops to 0.</param>
    public void ShowTotals(JsonTree totals, bool keepsCells)
    {
        m_totals = totals;
        foreach (var code in s_codes)
        {
            var cell = xSubObject(code + "Res");
            var amount = totals.GetInt(code);
            var owned = GetOwned(code);
            cell.SetActive(amount > 0 || (keepsCells && cell.ActiveSelf && totals.ContainsKey(code)));
            var (has, needs) =
                (LocalizationMgr.FormatNumberByResource(owned), LocalizationMgr.FormatNumberByResource(amount));
            cell.SetText(code, owned < amount ? $"[BB0303]{has}/[-][FFE5C4]{needs}[-]" : $"[FFE5C4]{has}/{needs}[-]");
            cell.SetActive("Add", owned < amount);
            cell.GetWidget<Button>("Add").SetListener(() => UIUseResourceItems.ShowUI(code, amount, ResourcesChanged));
        }
        EqualizeFontSizes();
    }

    /// <summary>
    /// Whether the player can pay all of the costs. If not, shows items for the first resource that is short.
    /// </summary>
    public bool CheckAffordable() => Shortage.CheckAffordable(m_totals, ResourcesChanged);

    protected override void OnStart()
    {
        base.OnStart();
        GlobalManager.main_actor!.GetPropController().SetPropertyChangeEventListenerNextFrameOnce(
            "user_info.score", nameof(ShowTotals), this, _ =>
            {
                ShowTotals(m_totals, keepsCells: true);
                if (Object.ActiveInHierarchy)
                    ResourcesChanged?.Invoke();
            });
    }

    /// <summary>
    /// Gives all amounts the font size that the longest one needs. If that would be too small, each amount is split
    /// into two lines.
    /// </summary>
    private void EqualizeFontSizes()
    {
        var labels = s_codes.Where(code => xSubObject(code + "Res").ActiveSelf)
            .Select(code => xWidget<Label>($"{code}Res/{code}")).ToList();
        if (labels.Count == 0)
            return;
        m_fontSize = m_fontSize == 0 ? labels[0].FontSize : m_fontSize;
        labels.ForEach(static label => label.SingleLine = true);
        var size = GetFittingSize(m_fontSize);
        if (size < labels[0].MinFontSize)
        {
            foreach (var label in labels)
                (label.SingleLine, label.Text) = (false, label.Text.Replace("/", "\n/", StringComparison.Ordinal));
            size = Math.Max(GetFittingSize(TwoLineFontSize), labels[0].MinFontSize);
        }
        labels.ForEach(label => label.FontSize = size);

        int GetFittingSize(int largest) => labels.Min(label =>
        {
            label.FontSize = largest;
            return Math.Min(largest, (int)(largest * label.Width / label.Measure(label.Text)));
        });
    }

    /// <summary>
    /// Returns the price in diamonds for skipping the given seconds and for buying the missing resources.
    /// </summary>
    /// <param name="buysAll">Whether a resource that is short has to be bought in full, instead of only the missing
    /// amount.</param>
    public int InstantPrice(int seconds, bool buysAll = false) => Items.GetNeedDiamond("T", seconds) + m_totals.Keys
        .Where(code => m_totals.GetInt(code) > GetOwned(code))
        .Sum(code => Items.GetNeedDiamond(code, (int)(m_totals.GetInt(code) - (buysAll ? 0 : GetOwned(code)))));

    private static long GetOwned(string code) => GlobalManager.main_actor!.GetMainActorController().GetRes(code);
}
