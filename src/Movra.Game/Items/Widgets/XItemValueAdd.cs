namespace Movra.Game;

/// <summary>Shows the player's current amount of a currency or item, with a button to get more.</summary>
public sealed class XItemValueAdd : XUIBehaviour
{
    private const string DiamondsId = "D";

    private string m_itemId = "";
    private string m_path = "";

    /// <summary>
    /// The id of the item or currency to show until <see cref="setItemId"/> is called. Its icon is set in the template.
    /// </summary>
    public string itemId { get; set; } = "";

    /// <summary>Whether to separate thousands.</summary>
    public bool isGrouped { get; set; }

    /// <summary>Whether the button reacts to clicks.</summary>
    public bool canClick { get; set; } = true;

    private static PropController? Store => GlobalManager.main_actor?.FindPropController();

    public void setItemId(string itemId)
    {
        if (itemId.Length == 0)
            return;
        xWidget<Sprite>("icon").SetSpriteName(itemId);
        WatchItem(itemId);
    }

    protected override void OnStart()
    {
        base.OnStart();
        xButton("add").SetListener(OnAdd);
        if (m_itemId.Length == 0 && itemId.Length > 0)
            WatchItem(itemId);
    }

    /// <summary>
    /// Updates the amount when the widget appears, because a hidden widget isn't notified of changes.
    /// </summary>
    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (m_path.Length > 0)
            ShowAmount();
    }

    private void WatchItem(string id)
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
        if (m_itemId == DiamondsId)
            UIStoredValueNew.Show();
        else
            UIBuyItems.ShowUI(m_itemId, 1, static _ => { }, xSubObject("icon").Transform.Position);
    }
}
