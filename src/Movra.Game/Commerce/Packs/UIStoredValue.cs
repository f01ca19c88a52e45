namespace Movra.Game;

/// <summary>The packs below each other, as they were shown before they had pages.</summary>
public class UIStoredValue : RechargeScreen
{
    /// <summary>Leads to the screen with pages.</summary>
    public static void Show() => UIStoredValueNew.Show();

    protected override void UpdateActivityList(List<JsonTree> offers, string theme) =>
        xWidget<XList>("Offers").Fill(offers, (page, offer) => page.Need<XPackPage>().Show(offer, theme, UpdateUI));
}
