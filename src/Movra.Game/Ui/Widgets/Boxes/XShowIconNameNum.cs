namespace Movra.Game;

/// <summary>Shows a resource with its icon, name and amount.</summary>
public sealed class XShowIconNameNum : XUIBehaviour
{
    public void SetInfo(string name, string icon, string num)
    {
        xLabel("Name").Text = Localization.Get(name);
        xWidget<Sprite>("ResIcon").SetSpriteName(icon);
        xLabel("ResNum").Text = num;
    }
}
