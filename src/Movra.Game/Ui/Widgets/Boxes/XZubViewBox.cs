namespace Movra.Game;

/// <summary>
/// The game's usual item box: its own sprite is the frame. See <see cref="XItemBoxBase"/> for what it can show.
/// </summary>
public class XZubViewBox : XItemBoxBase
{
    private static XZubViewBox? _s_current;

    private int m_iconRequest;

    /// <summary>The chosen box; none while it isn't to be seen.</summary>
    public static XZubViewBox? s_current
    {
        get => _s_current is { IsRunning: true } ? _s_current : null;
        set => Choose(ref _s_current, value);
    }

    /// <summary>The item shown; empty for anything else.</summary>
    [NotInTemplate]
    public string m_itemId { get; set; } = "";

    [NotInTemplate]
    public int Count { get; set; }

    /// <summary>Items on sale say by how much.</summary>
    public bool showDiscount { get; set; }

    public SceneObject? RedPoint => Child(ref field, "point");

    /// <summary>Marks what is in use; for screens to show.</summary>
    public SceneObject? CurOn => Child(ref field, "CurOn");

    public SceneObject? DiscountSp => Child(ref field, "DiscountSp");

    public Label? MulLbl => FindWidget<Label>("Multiple");

    public override void Clear()
    {
        Count = 0;
        m_itemId = "";
        m_iconRequest++;
        base.Clear();
        RedPoint?.SetActive(false);
        CurOn?.SetActive(false);
        DiscountSp?.SetActive(false);
        MulLbl?.Object.SetActive(false);
        if (_s_current == this)
            s_current = null;
    }

    /// <summary>Shows an item. With counts on, the same item and count again change nothing.</summary>
    public void SetItem(string itemID, int count, bool needMask = true, bool needClear = false)
    {
        if (showCount && itemID == m_itemId && count == Count)
            return;
        SetItem(ItemTree(itemID, count), needMask, needClear);
        m_itemId = itemID;
        Count = count;
    }

    /// <param name="needMask">Cuts the icon to the box's shape.</param>
    /// <param name="needClear">Draws the icon anew even if it is the same.</param>
    public void SetItem(JsonTree item, bool needMask = true, bool needClear = false)
    {
        Clear();
        m_itemId = item.GetString("id");
        var iconName = item.GetString("iconName");
        var isKnown = NeedAtlasHotUpdate(m_itemId, out var atlas) || XStyleMgr.instance.CheckSpriteName(iconName);
        SetIcon(isKnown ? iconName : UnknownItem, atlas, needClear);
        if (TypeOf(item) == ZUBITEM_TYPE.SOULSTONE)
            SetTopLeftImg("xiaohunshi");
        ShowItemFacts(item, needMask);
        if (showDiscount)
            ShowDiscount();
    }

    /// <summary>Changes the icon and count and leaves the rest.</summary>
    public void SetIcon(string iconname, int count)
    {
        ShowIcon(iconname);
        ShowCount(count);
    }

    /// <summary>Shows an icon as large as the box.</summary>
    /// <param name="hotUpdateAtlasName">An atlas that may have to be loaded first; empty for those that are always
    /// there.</param>
    /// <param name="needClear">Draws the icon anew even if it is the same.</param>
    public void SetIcon(string iconname, string hotUpdateAtlasName, bool needClear)
    {
        icon?.SetActive(true);
        FillBox();
        var request = ++m_iconRequest;
        if (string.IsNullOrEmpty(hotUpdateAtlasName))
        {
            DrawIcon(XStyleMgr.instance.GetAtlas(iconname), iconname, fit: true, needClear);
        }
        else if (!GlobalManager.instance.LoadBundleAsset<SpriteAtlas>(hotUpdateAtlasName, OnLoaded))
        {
            DrawIcon(XStyleMgr.instance.GetAtlas(UnknownItem), UnknownItem, fit: true, needClear);
        }
        SetMask("item_frame_mask");

        void OnLoaded(SpriteAtlas? atlas)
        {
            if (atlas == null)
                Log.Error($"Bundle'Atlas:{hotUpdateAtlasName} is null,error from XZubViewBox.SetIcon");
            else if (this != null && request == m_iconRequest)
                DrawFrom(atlas);
        }

        void DrawFrom(SpriteAtlas atlas)
        {
            if (atlas.Find(iconname) is null)
                DrawIcon(XStyleMgr.instance.GetAtlas(UnknownItem), UnknownItem, fit: true, needClear);
            else
                DrawIcon(atlas, iconname, fit: true, needClear);
        }
    }

    /// <summary>Shows a sprite as the icon, in the size that it has.</summary>
    /// <param name="adjustSize">Fits the icon's size to the sprite's proportions.</param>
    public void SetIcon(string spriteName, bool adjustSize)
    {
        if (string.IsNullOrEmpty(spriteName))
            return;
        icon?.SetActive(true);
        m_iconRequest++;
        if (XStyleMgr.instance.GetAtlas(spriteName) is { } atlas)
            DrawIcon(atlas, spriteName, adjustSize, anew: true);
        else
            Log.Error(spriteName + " atlas not found");
    }

    /// <summary>Shows a factor like "x2" in place of an item.</summary>
    public void SetMultiple(string str)
    {
        if (MulLbl is not { } label)
            return;
        Text?.SetActive(true);
        label.Object.SetActive(true);
        ShowIcon("image_80fang");
        label.Text = str;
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
        ForgetTip();
    }

    protected override void ShowIcon(string spriteName) => SetIcon(spriteName, "", true);

    protected override void SetFrame(string spriteName)
    {
        if (button is { } own)
            own.SetButtonSpriteName(spriteName);
        else
            SetSprite(Object, spriteName);
    }

    protected override void Choose() => s_current = this;

    protected override string GetItemMask(string itemId) => itemId == "TRAIN_DAN" ? "black" : base.GetItemMask(itemId);

    /// <summary>The items of the season's festivities have their icons in an atlas that is downloaded.</summary>
    private static bool NeedAtlasHotUpdate(string itemId, out string atlasName)
    {
        var isThemed = itemId.Length > 0 && GlobalManager.main_actor?.FindPropController() is { } store
            && (itemId == "PUZZLE" || itemId == store.GetString("themeActivity.theme_item_id"));
        atlasName = isThemed ? "atlases/ThemeAtlas" : "";
        return isThemed;
    }

    /// <summary>Undoes what an icon of other proportions made of the size.</summary>
    private void FillBox()
    {
        if (icon?.GetComponent<XTextureWithMask>() is { } picture && Object.GetComponent<Widget>() is { } own)
            (picture.Width, picture.Height) = (own.Width, own.Height);
    }

    private void ShowDiscount()
    {
        if (DiscountSp is not { } badge
            || ConfigManager.GetConfig("item_sell", m_itemId)?.GetFloat("ac_item_dis") is not { } part || part == 0)
            return;
        badge.SetActive(true);
        if (FindWidget<Label>("DiscountLab") is { } label)
            label.Text = (part * 100).ToString("0.##", CultureInfo.InvariantCulture) + "%";
    }
}
