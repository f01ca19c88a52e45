namespace Movra.Game;

/// <summary>Shows the name of a hero's quality.</summary>
public sealed class XHeroQualityLabel : XHeroLabel
{
    protected override int GetQuality(JsonTree shown) => HeroController.GetShownQuality(shown);

    protected override string GetText(JsonTree shown, string quality) => quality;
}
