namespace Movra.Game;

/// <summary>Who holds which title of the alliance.</summary>
public class UICheckUnionTitles : XUnionTitlesUI
{
    protected override List<string> Listed => [.. Enumerable.Reverse(Titles.GetKeys())];

    public static void Show() => Open("CheckUnionTitlesUI");
}
