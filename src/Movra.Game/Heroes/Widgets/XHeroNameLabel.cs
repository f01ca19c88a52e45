namespace Movra.Game;

/// <summary>A hero's name, with his quality in brackets.</summary>
public sealed class XHeroNameLabel : XHeroLabel
{
    public bool showQuality
    {
        get;
        set
        {
            field = value;
            Forget();
        }
    } = true;

    protected override int QualityOf(JsonTree shown) => shown.GetInt("quality");

    protected override string TextOf(JsonTree shown, string quality) =>
        Localization.Get(shown.GetString("name2")) + (showQuality ? $"({quality})" : "");
}
