namespace Movra.Game;

/// <summary>Shows the alliance's titles and their holders.</summary>
public class UICheckUnionTitles : XUnionTitlesUI
{
    protected override List<string> TitleIds => [.. Enumerable.Reverse(Titles.GetKeys())];

    public static void Show() => Open("CheckUnionTitlesUI");
}
