namespace Movra.Game;

/// <summary>
/// Base of the labels that describe a hero in the colour of the hero's quality. The text updates when the hero or the
/// quality changes.
/// </summary>
public abstract class XHeroLabel : XUIBehaviour
{
    private (JsonTree? Hero, int Quality, int SubQuality) m_shown;

    [NotInTemplate]
    public JsonTree? hero { get; set; }

    protected abstract int GetQuality(JsonTree shown);

    protected abstract string GetText(JsonTree shown, string quality);

    protected void Invalidate() => m_shown = default;

    protected override void OnRenderFrameUpdate()
    {
        if (hero is null)
            return;
        var quality = GetQuality(hero);
        var subQuality = hero.GetInt("sub_quality");
        if ((ReferenceEquals(m_shown.Hero, hero) && m_shown.Quality == quality && m_shown.SubQuality == subQuality)
            || Object.GetComponent<Label>() is not { } label)
            return;
        m_shown = (hero, quality, subQuality);
        label.Text = GetText(hero, HeroController.QualityToName(quality, subQuality));
        label.Color = XColorTable.QualityToColor(quality);
    }
}
