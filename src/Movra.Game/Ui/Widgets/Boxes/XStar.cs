namespace Movra.Game;

/// <summary>One star in a row of stars: a full star, an empty slot or nothing.</summary>
public sealed class XStar : XUIBehaviour
{
    public void ShowStar(bool show) => SetVisible("star", show);

    public void ShowStarSlot(bool show) => SetVisible("star_slot", show);

    /// <summary>Shows the star instead of its slot if <c>show</c> is true. Otherwise does nothing.</summary>
    public void ShowStarAndHideSlot(bool show)
    {
        if (!show)
            return;
        ShowStar(true);
        ShowStarSlot(false);
    }

    public void SetStarSpriteName(string name) => xWidget<Sprite>("star").SetSpriteName(name);

    private void SetVisible(string name, bool shown)
    {
        if (FindWidget<Sprite>(name) is { } sprite)
            sprite.Enabled = shown;
    }
}
