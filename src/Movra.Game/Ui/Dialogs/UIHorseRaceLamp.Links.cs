namespace Movra.Game;

public partial class UIHorseRaceLamp
{
    /// <summary>Shows a button that opens the touched link, or hides the button if no link was touched.</summary>
    private void ShowLinkButton()
    {
        var link = m_noticeLabel.LinkAt(PointerEvents.Current.Pointer.WorldPoint);
        var button = xSubObject("btn");
        button.SetActive(link is not null);
        if (link is not null)
            button.SetListener(() => Links.Follow(link, CloseUI));
    }
}
