namespace Movra.Game;

/// <summary>One star in a row of stars: a full star, an empty slot or nothing.</summary>
public sealed class XStar : XUIBehaviour
{
    public void ShowStar(bool b) => SetVisible("star", b);

    public void ShowStarSlot(bool b) => SetVisible("star_slot", b);

    public void ShowStarAndHideSlot(bool b)
    {
        if (!b)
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
