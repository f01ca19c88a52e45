namespace Movra.Game;

public partial class UIHorseRaceLamp
{
    /// <summary>A touched link offers a button that leads there.</summary>
    private void LinkUrl()
    {
        var link = m_Txt.LinkAt(PointerEvents.Current.Touch.WorldPoint);
        var button = xSubObject("btn");
        button.SetActive(link is not null);
        if (link is not null)
            button.SetListener(() => Links.Follow(link, CloseUI));
    }
}
