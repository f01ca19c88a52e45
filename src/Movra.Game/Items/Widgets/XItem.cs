namespace Movra.Game;

/// <summary>An item with its number. A click tells about it.</summary>
public class XItem : XUIBehaviour
{
    /// <summary>Told in place of the item's name and description.</summary>
    [NotInTemplate]
    public string stringTip { get; set; } = "";

    /// <summary>"id" and "num"; setting it shows them.</summary>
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
