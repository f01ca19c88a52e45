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

    protected abstract int QualityOf(JsonTree shown);

    protected abstract string TextOf(JsonTree shown, string quality);

    protected void Invalidate() => m_shown = default;

    protected override void OnRenderFrameUpdate()
    {
        if (hero is null)
            return;
        var quality = QualityOf(hero);
        var sub = hero.GetInt("sub_quality");
        if ((ReferenceEquals(m_shown.Hero, hero) && m_shown.Quality == quality && m_shown.SubQuality == sub)
            || Object.GetComponent<Label>() is not { } label)
            return;
        m_shown = (hero, quality, sub);
        label.Text = TextOf(hero, HeroController.QualityToName(quality, sub));
        label.Color = XColorTable.QualityToColor(quality);
    }
}
