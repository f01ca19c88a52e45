namespace Movra.Game;

/// <summary>An item's icon with a number. A click shows the item's name and description.</summary>
public class XItem : XUIBehaviour
{
    /// <summary>The text that a click shows instead of the item's name and description.</summary>
    [NotInTemplate]
    public string stringTip { get; set; } = "";

    /// <summary>The item's "id" and "num". Setting this property updates the icon and the number.</summary>
    [NotInTemplate]
    public JsonTree? data
    {
        get;
        set
        {
            field = value;
            if (ConfigManager.GetConfig("item", value?.GetString("id"))?.GetString("iconName") is { Length: > 0 } icon)
                FindWidget<XSpriteTexture>("icon")?.SetTextureBySpriteName(icon);
            xLabel("labelNums").SetInt(value?.GetInt("num") ?? 0);
        }
    }

    public void setTip(string tip) => stringTip = tip;

    public void setText(string txt)
    {
        if (FindWidget<Label>("labelNums") is { } label)
            label.Text = txt;
    }

    protected override void OnStart()
    {
        base.OnStart();
        xSubObject("iconBg/icon").SetListener(() =>
        {
            if (stringTip.Length > 0)
                UITip.ShowTextTip(stringTip);
            else if (ConfigManager.GetConfig("item", data?.GetString("id")) is { } row)
                UITip.ShowTextTip(
                    $"{Localization.Get(row.GetString("name"))}\n{Localization.Get(row.GetString("describe"))}");
        });
    }
}
