namespace Movra.Game;

/// <summary>How much the player has of a currency or item, with a button to get more. It follows the amount.</summary>
public sealed class XItemValueAdd : XUIBehaviour
{
    private const string Diamonds = "D";

    private string m_itemId = "";
    private string m_path = "";

    /// <summary>The item to begin with; its icon stays that of the template.</summary>
    public string itemId { get; set; } = "";

    /// <summary>Thousands are set apart.</summary>
    public bool isGrouped { get; set; }

    /// <summary>Off to take the button's function away.</summary>
    public bool canClick { get; set; } = true;

    private static PropController? Store => GlobalManager.main_actor?.FindPropController();

    public void setItemId(string itemId)
    {
        if (itemId.Length == 0)
            return;
        xWidget<Sprite>("icon").SetSpriteName(itemId);
        Follow(itemId);
    }

    protected override void OnStart()
    {
        base.OnStart();
        xButton("add").SetListener(OnAdd);
        if (m_itemId.Length == 0 && itemId.Length > 0)
            Follow(itemId);
    }

    /// <summary>It hears of no change while its screen is hidden.</summary>
    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (m_path.Length > 0)
            ShowAmount();
    }

    private void Follow(string id)
    {
        if (Store is not { } store)
            return;
        if (m_path.Length > 0)
            store.ClearPropertyChangeEventListener(m_path, this, OnChange);
        var isCurrency = store.GetSubJsonTree("user_info.score")?.ContainsKey(id) == true;
        m_itemId = id;
        m_path = $"{(isCurrency ? "user_info.score" : "bagView.item_list")}.{id}";
        store.SetPropertyChangeEventListener(m_path, this, OnChange);
        ShowAmount();
    }

    private void OnChange(XEvent e) => ShowAmount();

    private void ShowAmount()
    {
        if (Store is { } store && FindWidget<Label>("value") is { } label)
            label.Text = store.GetInt64(m_path).ToString(isGrouped ? "N0" : "D", CultureInfo.InvariantCulture);
    }

    private void OnAdd()
    {
        if (m_itemId.Length == 0 || !canClick)
            return;
        if (m_itemId == Diamonds)
            UIStoredValueNew.Show();
        else
            UIBuyItems.ShowUI(m_itemId, 1, static _ => { }, xSubObject("icon").Transform.Position);
    }
}
