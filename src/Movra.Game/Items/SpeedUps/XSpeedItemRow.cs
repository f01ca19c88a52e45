namespace Movra.Game;

/// <summary>A list row for an item, with a button to use it or, if the player has none, to buy it.</summary>
public sealed class XSpeedItemRow : XUIBehaviour
{
    public Label NameLabel { get; set; } = null!;

    public Label DescLabel { get; set; } = null!;

    public Label PriceLabel { get; set; } = null!;

    /// <param name="isFree">Whether the lord's relic provides the item for free.</param>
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
        SetHighlighted(false);
    }

    /// <summary>Shows or hides the highlight that marks the recommended item.</summary>
    public void SetHighlighted(bool on) => FindChild("light")?.SetActive(on);
}
