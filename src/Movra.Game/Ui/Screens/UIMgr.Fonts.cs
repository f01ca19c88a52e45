namespace Movra.Game;

public partial class UIMgr
{
    /// <summary>Gives all texts the font of the player's language.</summary>
    public void SelectUIFont() => XStyleMgr.instance.defaultFont.Need<UIFontMgr>().SelectUIFont();
}
