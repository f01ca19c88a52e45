namespace Movra.Game;

/// <summary>
/// The three things that levels of heroes cost, side by side; a click tells about one. Its kit part is "herocosts".
/// </summary>
public sealed class XHeroCostStrip : XUIBehaviour
{
    private static readonly (string Widget, string Item)[] s_kinds =
        [("condition_exp", "HEP"), ("condition_money", "M"), ("condition_dust", "H_DUST")];

    /// <summary>Where the store has what the player owns of them.</summary>
    public static ReadOnlySpan<string> Paths => (string[])["bagView.item_list", "user_info.score"];

    /// <summary>Shows what the player has.</summary>
    public void ShowOwned()
    {
        foreach (var (widget, item) in s_kinds)
            xLabel(widget + "/value").Text = LocalizationMgr.FormatNumberByResource(Owned(item));
    }

    /// <summary>Shows what the player has against what it takes, and leaves out what isn't needed.</summary>
    public void ShowCost(HeroLevelCost cost)
    {
        foreach (var ((widget, item), need) in s_kinds.Zip([cost.Exp, cost.Money, cost.Dust]))
        {
            var own = Owned(item);
            xSubObject(widget).SetActive(need != 0);
            xLabel(widget + "/value").Text =
                $"{(own < need ? "[EE0000]" : "[FFE5C4]")}{LocalizationMgr.FormatNumberByResource(own)}[-]"
                    + $"[FFE5C4]/{LocalizationMgr.FormatNumberByResource(need)}[-]";
        }
    }

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var (widget, item) in s_kinds)
            xSubObject(widget).SetListener(() => UITip.ShowZubItemTip(item, false));
    }

    private static long Owned(string item) =>
        GlobalManager.main_actor!.GetZubItemController().GetAllKindsItemCount(item);
}
