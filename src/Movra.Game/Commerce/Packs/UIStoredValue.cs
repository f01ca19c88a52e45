namespace Movra.Game;

/// <summary>
/// The older version of <see cref="UIStoredValueNew"/>. It shows the packs in a list instead of pages.
/// </summary>
public class UIStoredValue : RechargeScreen
{
    /// <summary>Opens <see cref="UIStoredValueNew"/> instead.</summary>
    public static void Show() => UIStoredValueNew.Show();

    protected override void ShowOffers(List<JsonTree> offers, string theme) =>
        xWidget<XList>("Offers").Fill(offers, (page, offer) => page.Need<XPackPage>().Show(offer, theme, UpdateUI));
}
