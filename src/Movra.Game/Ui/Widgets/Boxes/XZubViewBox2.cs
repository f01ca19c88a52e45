namespace Movra.Game;

/// <summary>An item box whose frame is a child "bg", so that the box's own sprite can be something else.</summary>
public class XZubViewBox2 : XItemBoxBase
{
    private static XZubViewBox2? _s_current;

    /// <summary>The selected box of this class, even if it isn't visible.</summary>
    public static XZubViewBox2? s_current
    {
        get => _s_current != null ? _s_current : null;
        set => Select(ref _s_current, value);
    }

    public void SetItem(string itemID, int count, bool needMask = true) => SetItem(CreateItem(itemID, count), needMask);

    /// <param name="needMask">Whether the icon is masked with the box's shape.</param>
    public void SetItem(JsonTree item, bool needMask = true)
    {
        Clear();
        var iconName = item.GetString("iconName");
        SetIcon(XStyleMgr.instance.CheckSpriteName(iconName) ? iconName : UnknownItemIcon);
        if (GetItemType(item) == ZUBITEM_TYPE.SOULSTONE)
            SetTopLeftImg("hero_stone");
        ShowItemDetails(item, needMask);
    }

    public void SetIcon(string iconname)
    {
        icon?.SetActive(true);
        DrawIcon(XStyleMgr.instance.GetAtlas(iconname), iconname, fit: false, forceRedraw: true);
    }

    /// <param name="adjustSize">Whether the icon's size is adapted to the sprite's proportions.</param>
    public void SetIcon(string spriteName, bool adjustSize)
    {
        if (string.IsNullOrEmpty(spriteName))
            return;
        icon?.SetActive(true);
        if (XStyleMgr.instance.GetAtlas(spriteName) is { } atlas)
            DrawIcon(atlas, spriteName, adjustSize, forceRedraw: false);
        else
            Log.Error(spriteName + " atlas not found");
    }

    public void SetItemBg(string spriteName) => SetFrame(spriteName);

    public override void SetBg(string spriteName) => SetSprite(border, spriteName);

    /// <summary>
    /// Removes the handlers for presses, the button's own handlers and the click handler that shows a tip. A click
    /// handler set with <see cref="XItemBoxBase.SetListener"/> stays.
    /// </summary>
    public override void ClearListener()
    {
        button.ClearListener();
        Object.ClearPressListener();
        RemoveTip();
    }

    protected override void ShowIcon(string spriteName) => SetIcon(spriteName);

    protected override void SetFrame(string spriteName) => SetSprite(FindChild("bg"), spriteName);

    protected override void Select() => s_current = this;
}
