namespace Movra.Game;

/// <summary>An item box whose frame is a child "bg", so that the box's own sprite can be something else.</summary>
public class XZubViewBox2 : XItemBoxBase
{
    private static XZubViewBox2? _s_current;

    /// <summary>The chosen box of this style, to be seen or not.</summary>
    public static XZubViewBox2? s_current
    {
        get => _s_current != null ? _s_current : null;
        set => Choose(ref _s_current, value);
    }

    public void SetItem(string itemID, int count, bool needMask = true) => SetItem(ItemTree(itemID, count), needMask);

    /// <param name="needMask">Cuts the icon to the box's shape.</param>
    public void SetItem(JsonTree item, bool needMask = true)
    {
        Clear();
        var iconName = item.GetString("iconName");
        SetIcon(XStyleMgr.instance.CheckSpriteName(iconName) ? iconName : UnknownItem);
        if (TypeOf(item) == ZUBITEM_TYPE.SOULSTONE)
            SetTopLeftImg("hero_stone");
        ShowItemFacts(item, needMask);
    }

    public void SetIcon(string iconname)
    {
        icon?.SetActive(true);
        DrawIcon(XStyleMgr.instance.GetAtlas(iconname), iconname, fit: false, anew: true);
    }

    /// <param name="adjustSize">Fits the icon's size to the sprite's proportions.</param>
    public void SetIcon(string spriteName, bool adjustSize)
    {
        if (string.IsNullOrEmpty(spriteName))
            return;
        icon?.SetActive(true);
        if (XStyleMgr.instance.GetAtlas(spriteName) is { } atlas)
            DrawIcon(atlas, spriteName, adjustSize, anew: false);
        else
            Log.Error(spriteName + " atlas not found");
    }

    public void SetItemBg(string spriteName) => SetFrame(spriteName);

    public override void SetBg(string spriteName) => SetSprite(border, spriteName);

    /// <summary>What the screen lets a click do stays; only a hint about the former content goes.</summary>
    public override void ClearListener()
    {
        button.ClearListener();
        Object.ClearPressListener();
        ForgetTip();
    }

    protected override void ShowIcon(string spriteName) => SetIcon(spriteName);

    protected override void SetFrame(string spriteName) => SetSprite(FindChild("bg"), spriteName);

    protected override void Choose() => s_current = this;
}
