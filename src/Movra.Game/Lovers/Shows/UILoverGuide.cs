namespace Movra.Game;

/// <summary>The dance within a puzzle, with hints of its own.</summary>
public class UILoverGuide : LoverDanceScreen
{
    public static void Show() => Open("LoverGuideUI");

    protected override void Draw()
    {
        base.Draw();
        Reveal("guide_1", true);
        Reveal("guide_2", false);
    }

    protected override void OnDance() => Reveal("guide_1", false);

    protected override void OnShowOver() => Reveal("guide_2", true);
}
