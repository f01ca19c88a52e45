namespace Movra.Game;

/// <summary>A row of costs, each against what the player has. A plus offers items for what is short.</summary>
public class XSoldierRes : XUIBehaviour
{
    private const int HalfLine = 16;

    private static readonly string[] s_codes = ["G", "W", "S", "R", "I"];

    private JsonTree m_totals = JsonTree.Empty;
    private int m_fontSize;

    /// <summary>Hears when the player has more or less of the resources, as what is short has a price.</summary>
    [NotInTemplate]
    public StdCallbackFunc? Supplied { get; set; }

    private static ZubItemController Items => GlobalManager.main_actor!.GetZubItemController();

    /// <param name="needRes">What one costs.</param>
    public void UpdateView(int soldierNum, JsonTree needRes)
    {
        var totals = new JsonTree();
        foreach (var code in needRes.Keys)
            totals[code] = TroopRule.Cost(needRes.GetFloat(code), soldierNum);
        ShowTotals(totals, keepsCells: soldierNum == 0);
    }

    /// <param name="keepsCells">The cells that are shown stay, even if they cost nothing now.</param>
    public void ShowTotals(JsonTree totals, bool keepsCells)
    {
        m_totals = totals;
        foreach (var code in s_codes)
        {
            var cell = xSubObject(code + "Res");
            var amount = totals.GetInt(code);
            var owned = Owned(code);
            cell.SetActive(amount > 0 || (keepsCells && cell.ActiveSelf && totals.ContainsKey(code)));
            var (has, needs) =
                (LocalizationMgr.FormatNumberByResource(owned), LocalizationMgr.FormatNumberByResource(amount));
            cell.SetText(code, owned < amount ? $"[BB0303]{has}/[-][FFE5C4]{needs}[-]" : $"[FFE5C4]{has}/{needs}[-]");
            cell.SetActive("Add", owned < amount);
            cell.GetWidget<Button>("Add").SetListener(() => UIUseResourceItems.ShowUI(code, amount, Supplied));
        }
        EvenOut();
    }

    /// <summary>
    /// Whether the player can pay for all that is shown; if not, he is offered the first resource that is short.
    /// </summary>
    public bool CanAfford() => Shortage.CanAfford(m_totals, Supplied);

    protected override void OnStart()
    {
        base.OnStart();
        GlobalManager.main_actor!.GetPropController().SetPropertyChangeEventListenerNextFrameOnce(
            "user_info.score", nameof(ShowTotals), this, _ =>
            {
                ShowTotals(m_totals, keepsCells: true);
                if (Object.ActiveInHierarchy)
                    Supplied?.Invoke();
            });
    }

    /// <summary>Writes all amounts as small as the longest one has to be; the longest need two lines.</summary>
    private void EvenOut()
    {
        var labels = s_codes.Where(code => xSubObject(code + "Res").ActiveSelf)
            .Select(code => xWidget<Label>($"{code}Res/{code}")).ToList();
        if (labels.Count == 0)
            return;
        m_fontSize = m_fontSize == 0 ? labels[0].FontSize : m_fontSize;
        labels.ForEach(static label => label.SingleLine = true);
        var size = Fitting(m_fontSize);
        if (size < labels[0].MinFontSize)
        {
            foreach (var label in labels)
                (label.SingleLine, label.Text) = (false, label.Text.Replace("/", "\n/", StringComparison.Ordinal));
            size = Math.Max(Fitting(HalfLine), labels[0].MinFontSize);
        }
        labels.ForEach(label => label.FontSize = size);

        int Fitting(int largest) => labels.Min(label =>
        {
            label.FontSize = largest;
            return Math.Min(largest, (int)(largest * label.Width / label.Measure(label.Text)));
        });
    }

    /// <summary>The diamonds for some seconds and for what is missing of the costs shown.</summary>
    /// <param name="buysAll">A resource that is short is bought whole.</param>
    public int InstantPrice(int seconds, bool buysAll = false) => Items.GetNeedDiamond("T", seconds) + m_totals.Keys
        .Where(code => m_totals.GetInt(code) > Owned(code))
        .Sum(code => Items.GetNeedDiamond(code, (int)(m_totals.GetInt(code) - (buysAll ? 0 : Owned(code)))));

    private static long Owned(string code) => GlobalManager.main_actor!.GetMainActorController().GetRes(code);
}
