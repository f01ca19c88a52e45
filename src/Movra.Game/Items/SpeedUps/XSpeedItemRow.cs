namespace Movra.Game;

/// <summary>An item in a list of those that serve a purpose: to use when there are some, else to buy.</summary>
public sealed class XSpeedItemRow : XUIBehaviour
{
    public Label NameLabel { get; set; } = null!;

    public Label DescLabel { get; set; } = null!;

    public Label PriceLabel { get; set; } = null!;

    /// <param name="isFree">The player's hallow gives it for nothing.</param>
    public void Show(JsonTree item, int owned, int price, bool isFree)
    {
        var box = xWidget<XZubViewBox>("vb");
        box.showCount = owned > 0;
        box.SetItem(item.GetString("id"), owned);
        NameLabel.SetTextKey(item.GetString("name"));
        DescLabel.SetTextKey(item.GetString("describe"));
        PriceLabel.Text = $"{price:N0}";
        xSubObject("UseBtn").SetActive(owned > 0 || isFree);
        xSubObject("BuyBtn").SetActive(owned <= 0 && !isFree);
        xButton("UseBtn").SetTextKey(isFree ? "word_freeofcharge" : "word_use");
        SetLight(false);
    }

    /// <summary>Marks it as the best choice.</summary>
    public void SetLight(bool on) => FindChild("light")?.SetActive(on);
}
