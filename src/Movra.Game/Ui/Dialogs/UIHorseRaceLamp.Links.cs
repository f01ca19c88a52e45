namespace Movra.Game;

public partial class UIHorseRaceLamp
{
    /// <summary>Shows a button that opens the link that was touched, or hides the button if there was none.</summary>
    private void LinkUrl()
    {
        var link = m_Txt.LinkAt(PointerEvents.Current.Touch.WorldPoint);
        var button = xSubObject("btn");
        button.SetActive(link is not null);
        if (link is not null)
            button.SetListener(() => Links.Follow(link, CloseUI));
    }
}
