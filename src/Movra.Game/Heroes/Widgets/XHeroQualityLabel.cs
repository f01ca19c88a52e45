namespace Movra.Game;

/// <summary>Shows the name of a hero's quality.</summary>
public sealed class XHeroQualityLabel : XHeroLabel
{
    protected override int QualityOf(JsonTree shown) => HeroController.GetShownQuality(shown);

    protected override string TextOf(JsonTree shown, string quality) => quality;
}
