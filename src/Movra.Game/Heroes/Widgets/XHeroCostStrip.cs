namespace Movra.Game;

/// <summary>
/// Shows the three currencies that hero levels cost. Clicking a currency shows its description. Most screens use the
/// template "herocosts".
/// </summary>
public sealed class XHeroCostStrip : XUIBehaviour
{
    private static readonly (string Widget, string Item)[] s_currencies =
        [("condition_exp", "HEP"), ("condition_money", "M"), ("condition_dust", "H_DUST")];

    /// <summary>The store paths to listen to for changes of the player's amounts.</summary>
    public static ReadOnlySpan<string> Paths => (string[])["bagView.item_list", "user_info.score"];

    /// <summary>Shows the amounts that the player has.</summary>
    public void ShowOwned()
    {
        foreach (var (widget, item) in s_currencies)
            xLabel(widget + "/value").Text = LocalizationMgr.FormatNumberByResource(GetOwnedAmount(item));
    }

    /// <summary>Shows the amounts that the player has and needs. Hides the currencies that aren't needed.</summary>
    public void ShowCost(HeroLevelCost cost)
    {
        foreach (var ((widget, item), need) in s_currencies.Zip([cost.Exp, cost.Money, cost.Dust]))
        {
            var owned = GetOwnedAmount(item);
            xSubObject(widget).SetActive(need != 0);
            xLabel(widget + "/value").Text =
                $"{(owned < need ? "[EE0000]" : "[FFE5C4]")}{LocalizationMgr.FormatNumberByResource(owned)}[-]"
                    + $"[FFE5C4]/{LocalizationMgr.FormatNumberByResource(need)}[-]";
        }
    }

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var (widget, item) in s_currencies)
            xSubObject(widget).SetListener(() => UITip.ShowZubItemTip(item, false));
    }

    private static long GetOwnedAmount(string item) =>
        GlobalManager.main_actor!.GetZubItemController().GetAllKindsItemCount(item);
}
