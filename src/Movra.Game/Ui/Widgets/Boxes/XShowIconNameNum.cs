namespace Movra.Game;

/// <summary>A resource with its name and an amount.</summary>
public sealed class XShowIconNameNum : XUIBehaviour
{
    public void SetInfo(string name, string icon, string num)
    {
        xLabel("Name").Text = Localization.Get(name);
        xWidget<Sprite>("ResIcon").SetSpriteName(icon);
        xLabel("ResNum").Text = num;
    }
}
