namespace Movra.Game;

/// <summary>Shows a hero's name, optionally with the quality in brackets.</summary>
public sealed class XHeroNameLabel : XHeroLabel
{
    public bool showQuality
    {
        get;
        set
        {
            field = value;
            Invalidate();
        }
    } = true;

    protected override int GetQuality(JsonTree shown) => shown.GetInt("quality");

    protected override string GetText(JsonTree shown, string quality) =>
        Localization.Get(shown.GetString("name2")) + (showQuality ? $"({quality})" : "");
}
