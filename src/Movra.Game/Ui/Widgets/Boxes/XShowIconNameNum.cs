namespace Movra.Game;

/// <summary>Shows a resource with its icon, name and amount.</summary>
public sealed class XShowIconNameNum : XUIBehaviour
{
    public void SetInfo(string nameKey, string icon, string amount)
    {
        xLabel("Name").Text = Localization.Get(nameKey);
        xWidget<Sprite>("ResIcon").SetSpriteName(icon);
        xLabel("ResNum").Text = amount;
    }
}
