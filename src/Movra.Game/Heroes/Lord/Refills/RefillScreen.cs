namespace Movra.Game;

/// <summary>A list of items that fill something of the lord's up, and of other ways to do so.</summary>
public abstract class RefillScreen : LordScreen
{
    protected const string Highlight = "[FFA03C]";

    /// <summary>A line of the list.</summary>
    /// <param name="Item">The item in its box, or a sprite.</param>
    /// <param name="Use">What the button does; null for an item that isn't owned.</param>
    protected sealed record Offer(string Item, string Name, string Description, Action? Use)
    {
        public string Verb { get; init; } = "word_use";
        public string Button { get; init; } = "btn_lvse";
        public bool IsSprite { get; init; }

        /// <summary>0 for what can't be bought.</summary>
        public int Price { get; init; }

        public Action? Buy { get; init; }
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        RefreshView();
        ScrollToStart("offers");
    }

    [Callable]
    public void RefreshView()
    {
        DrawHead();
        List("offers").Fill(Offers(), Draw);
    }

    protected static Offer OfferOf(JsonTree item, Action<string> use)
    {
        var id = item.GetString("id");
        return new Offer(id, ItemTable.ItemName(id), Items.GetItemDesc(id),
            Items.GetItemCount(id) > 0 ? () => use(id) : null);
    }

    /// <summary>What stands above the list.</summary>
    protected abstract void DrawHead();

    protected abstract IEnumerable<Offer> Offers();

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(RefreshView, "lord.exp", "lord.lv", "last_energy", "stamina", BagPath);
    }

    private static void Draw(SceneObject row, Offer offer)
    {
        row.SetActive("vb", !offer.IsSprite);
        row.SetSpriteOrHide("sign", offer.IsSprite ? offer.Item : "");
        if (!offer.IsSprite)
            row.Need("vb").ShowItem(offer.Item, Items.GetItemCount(offer.Item));
        row.SetText("Name", $"{Highlight}{offer.Name}[-]");
        row.SetText("Desc", offer.Description);
        row.SetText("Price", $"{offer.Price:N0}");
        row.SetActive("UseBtn", offer.Use is not null);
        row.SetActive("BuyBtn", offer is { Use: null, Price: > 0 });
        row.SetTextKey("UseBtn", offer.Verb);
        row.GetWidget<Button>("UseBtn").SetButtonSpriteName(offer.Button);
        row.Need("UseBtn").SetListener(offer.Use);
        row.Need("BuyBtn").SetListener(offer.Buy);
    }
}
