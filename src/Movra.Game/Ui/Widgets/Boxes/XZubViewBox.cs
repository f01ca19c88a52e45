namespace Movra.Game;

/// <summary>The usual item box. The box's own sprite is the frame.</summary>
public class XZubViewBox : XItemBoxBase
{
    private static XZubViewBox? _s_current;

    private int m_lastIconRequest;

    /// <summary>The selected box; null while that box isn't visible.</summary>
    public static XZubViewBox? s_current
    {
        get => _s_current is { IsRunning: true } ? _s_current : null;
        set => Select(ref _s_current, value);
    }

    /// <summary>The id of the item shown; empty for other content.</summary>
    [NotInTemplate]
    public string m_itemId { get; set; } = "";

    [NotInTemplate]
    public int Count { get; set; }

    /// <summary>Whether items on sale show their discount.</summary>
    public bool showDiscount { get; set; }

    public SceneObject? RedPoint => GetCachedChild(ref field, "point");

    /// <summary>The mark for content that is in use. Screens show and hide it.</summary>
    public SceneObject? CurOn => GetCachedChild(ref field, "CurOn");

    public SceneObject? DiscountSp => GetCachedChild(ref field, "DiscountSp");

    public Label? MulLbl => FindWidget<Label>("Multiple");

    public override void Clear()
    {
        Count = 0;
        m_itemId = "";
        m_lastIconRequest++;
        base.Clear();
        RedPoint?.SetActive(false);
        CurOn?.SetActive(false);
        DiscountSp?.SetActive(false);
        MulLbl?.Object.SetActive(false);
        if (_s_current == this)
            s_current = null;
    }

    /// <summary>
    /// Shows an item. Does nothing if <see cref="XIconBoxBase.showCount"/> is set and the box already shows the same
    /// item and count.
    /// </summary>
    public void SetItem(string itemID, int count, bool needMask = true, bool needClear = false)
    {
        if (showCount && itemID == m_itemId && count == Count)
            return;
        SetItem(CreateItem(itemID, count), needMask, needClear);
        m_itemId = itemID;
        Count = count;
    }

    /// <param name="needMask">Whether the icon is masked with the box's shape.</param>
    /// <param name="forceRedraw">Whether the icon is redrawn even if it hasn't changed.</param>
    public void SetItem(JsonTree item, bool needMask = true, bool forceRedraw = false)
    {
        Clear();
        m_itemId = item.GetString("id");
        var iconName = item.GetString("iconName");
        var isKnown = IsEventItem(m_itemId, out var atlas) || XStyleMgr.instance.CheckSpriteName(iconName);
        SetIcon(isKnown ? iconName : UnknownItemIcon, atlas, forceRedraw);
        if (GetItemType(item) == ZUBITEM_TYPE.SOULSTONE)
            SetTopLeftImg("xiaohunshi");
        ShowItemDetails(item, needMask);
        if (showDiscount)
            ShowDiscount();
    }

    /// <summary>Changes the icon and count without clearing the rest of the box.</summary>
    public void SetIcon(string iconname, int count)
    {
        ShowIcon(iconname);
        ShowCount(count);
    }

    /// <summary>Shows an icon that fills the box.</summary>
    /// <param name="atlasToLoad">The atlas of the icon, if it may have to be loaded first; empty for atlases
    /// that are always loaded.</param>
    /// <param name="forceRedraw">Whether the icon is redrawn even if it hasn't changed.</param>
    public void SetIcon(string iconname, string atlasToLoad, bool forceRedraw)
    {
        icon?.SetActive(true);
        FitIconToBox();
        var request = ++m_lastIconRequest;
        if (string.IsNullOrEmpty(atlasToLoad))
        {
            DrawIcon(XStyleMgr.instance.GetAtlas(iconname), iconname, fit: true, forceRedraw);
        }
        else if (!GlobalManager.instance.LoadBundleAsset<SpriteAtlas>(atlasToLoad, OnLoaded))
        {
            DrawIcon(XStyleMgr.instance.GetAtlas(UnknownItemIcon), UnknownItemIcon, fit: true, forceRedraw);
        }
        SetMask("item_frame_mask");

        void OnLoaded(SpriteAtlas? atlas)
        {
            if (atlas == null)
                Log.Error($"Bundle'Atlas:{atlasToLoad} is null,error from XZubViewBox.SetIcon");
            else if (this != null && request == m_lastIconRequest)
                DrawFrom(atlas);
        }

        void DrawFrom(SpriteAtlas atlas)
        {
            if (atlas.Find(iconname) is null)
                DrawIcon(XStyleMgr.instance.GetAtlas(UnknownItemIcon), UnknownItemIcon, fit: true, forceRedraw);
            else
                DrawIcon(atlas, iconname, fit: true, forceRedraw);
        }
    }

    /// <summary>Shows a sprite as the icon. The icon isn't enlarged to the size of the box first.</summary>
    /// <param name="adjustSize">Whether the icon's size is adapted to the sprite's proportions.</param>
    public void SetIcon(string spriteName, bool adjustSize)
    {
        if (string.IsNullOrEmpty(spriteName))
            return;
        icon?.SetActive(true);
        m_lastIconRequest++;
        if (XStyleMgr.instance.GetAtlas(spriteName) is { } atlas)
            DrawIcon(atlas, spriteName, adjustSize, forceRedraw: true);
        else
            Log.Error(spriteName + " atlas not found");
    }

    /// <summary>Shows a multiplier such as "x2" instead of an item.</summary>
    public void SetMultiple(string text)
    {
        if (MulLbl is not { } label)
            return;
        Text?.SetActive(true);
        label.Object.SetActive(true);
        ShowIcon("image_80fang");
        label.Text = text;
    }

    public void SetRedPoint(bool b) => RedPoint?.SetActive(b);

    public override void SetBg(string spriteName)
    {
        SetFrame(spriteName);
        SetSprite(border, spriteName);
    }

    public override void ClearListener()
    {
        button.ClearListener();
        Object.GetComponent<EventListener>()?.Clear();
        RemoveTip();
    }

    protected override void ShowIcon(string spriteName) => SetIcon(spriteName, "", true);

    protected override void SetFrame(string spriteName)
    {
        if (button is { } boxButton)
            boxButton.SetButtonSpriteName(spriteName);
        else
            SetSprite(Object, spriteName);
    }

    protected override void Select() => s_current = this;

    protected override string GetItemMask(string itemId) => itemId == "TRAIN_DAN" ? "black" : base.GetItemMask(itemId);

    /// <summary>
    /// Returns whether an item belongs to the current seasonal event, whose icons are in a downloaded atlas.
    /// </summary>
    private static bool IsEventItem(string itemId, out string atlasName)
    {
        var isThemed = itemId.Length > 0 && GlobalManager.main_actor?.FindPropController() is { } store
            && (itemId == "PUZZLE" || itemId == store.GetString("themeActivity.theme_item_id"));
        atlasName = isThemed ? "atlases/ThemeAtlas" : "";
        return isThemed;
    }

    /// <summary>
    /// Makes the icon as large as the box again, after an icon with other proportions has changed its size.
    /// </summary>
    private void FitIconToBox()
    {
        if (icon?.GetComponent<XTextureWithMask>() is { } picture && Object.GetComponent<Widget>() is { } boxWidget)
            (picture.Width, picture.Height) = (boxWidget.Width, boxWidget.Height);
    }

    private void ShowDiscount()
    {
        if (DiscountSp is not { } badge
            || ConfigManager.GetConfig("item_sell", m_itemId)?.GetFloat("ac_item_dis") is not { } discount
            || discount == 0)
            return;
        badge.SetActive(true);
        if (FindWidget<Label>("DiscountLab") is { } label)
            label.Text = (discount * 100).ToString("0.##", CultureInfo.InvariantCulture) + "%";
    }
}
