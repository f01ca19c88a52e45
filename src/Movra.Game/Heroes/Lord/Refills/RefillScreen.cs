namespace Movra.Game;

/// <summary>Base class of screens that list items and other ways to gain energy, stamina or experience.</summary>
public abstract class RefillScreen : LordScreen
{
    protected const string HighlightColor = "[FFA03C]";

    /// <summary>A row of the list.</summary>
    /// <param name="Item">The id of the item to show, or the name of a sprite if <see cref="IsSprite"/> is set.</param>
    /// <param name="Use">Called when the row's button is tapped; null if the option can't be used now.</param>
    protected sealed record RefillOption(string Item, string Name, string Description, Action? Use)
    {
        public string ButtonTextKey { get; init; } = "word_use";
        public string ButtonSprite { get; init; } = "btn_lvse";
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
        List("offers").Fill(GetOptions(), ShowOption);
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

    private static void ShowOption(SceneObject row, RefillOption option)
    {
        row.SetActive("vb", !option.IsSprite);
        row.SetSpriteOrHide("sign", option.IsSprite ? option.Item : "");
        if (!option.IsSprite)
            row.Need("vb").ShowItem(option.Item, Items.GetItemCount(option.Item));
        row.SetText("Name", $"{HighlightColor}{option.Name}[-]");
        row.SetText("Desc", option.Description);
        row.SetText("Price", $"{option.Price:N0}");
        row.SetActive("UseBtn", option.Use is not null);
        row.SetActive("BuyBtn", option is { Use: null, Price: > 0 });
        row.SetTextKey("UseBtn", option.ButtonTextKey);
        row.GetWidget<Button>("UseBtn").SetButtonSpriteName(option.ButtonSprite);
        row.Need("UseBtn").SetListener(option.Use);
        row.Need("BuyBtn").SetListener(option.Buy);
    }
}
