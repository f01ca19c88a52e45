namespace Movra.Game;

/// <summary>One star of a row: full, an empty slot, or nothing.</summary>
public sealed class XStar : XUIBehaviour
{
    public void ShowStar(bool b) => Switch("star", b);

    public void ShowStarSlot(bool b) => Switch("star_slot", b);

    public void ShowStarAndHideSlot(bool b)
    {
        if (!b)
            return;
        ShowStar(true);
        ShowStarSlot(false);
    }

    public void SetStarSpriteName(string name) => xWidget<Sprite>("star").SetSpriteName(name);

    private void Switch(string name, bool shown)
    {
        if (FindWidget<Sprite>(name) is { } sprite)
            sprite.Enabled = shown;
    }
}
