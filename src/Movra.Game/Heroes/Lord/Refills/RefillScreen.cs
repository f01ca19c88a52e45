namespace Movra.Game;

/// <summary>Base class of screens that list items and other ways to gain energy, stamina or experience.</summary>
public abstract class RefillScreen : LordScreen
{
    protected const string Highlight = "[FFA03C]";

    /// <summary>A row of the list.</summary>
    /// <param name="Item">The id of the item to show, or the name of a sprite if <see cref="IsSprite"/> is set.</param>
    /// <param name="Use">Called when the row's button is tapped; null if the player has none of the item.</param>
    protected sealed record RefillOption(string Item, string Name, string Description, Action? Use)
    {
        public string Verb { get; init; } = "word_use";
        public string Button { get; init; } = "btn_lvse";
        public bool IsSprite { get; init; }

        /// <summary>The price in diamonds; 0 or less if the item can't be bought.</summary>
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
        DrawHeader();
        List("offers").Fill(GetOptions(), Draw);
    }

    protected static RefillOption CreateItemOption(JsonTree item, Action<string> use)
    {
        var id = item.GetString("id");
        return new RefillOption(id, ItemTable.ItemName(id), Items.GetItemDesc(id),
            Items.GetItemCount(id) > 0 ? () => use(id) : null);
    }

    /// <summary>Updates the area above the list.</summary>
    protected abstract void DrawHeader();

    protected abstract IEnumerable<RefillOption> GetOptions();

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(RefreshView, "lord.exp", "lord.lv", "last_energy", "stamina", BagPath);
    }

    private static void Draw(SceneObject row, RefillOption offer)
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
