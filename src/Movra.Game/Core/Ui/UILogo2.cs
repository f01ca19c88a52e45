namespace Movra.Game;

/// <summary>The second logo screen, with a picture of its own if there is one.</summary>
[RequiresChild("logo_show", typeof(AutoFillScreenTexture))]
public class UILogo2 : UILogo
{
    public override void OnShow(XEvent e)
    {
        if (ResourceManager.LoadTexture("prefab/logo_show_2") is { } texture)
            FindWidget<AutoFillScreenTexture>("logo_show")?.SetTexture(texture);
        base.OnShow(e);
    }
}
