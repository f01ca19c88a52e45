namespace Movra.Game;

/// <summary>The dance screen that is part of a physics puzzle. It has its own hints.</summary>
public class UILoverGuide : LoverDanceScreen
{
    public static void Show() => Open("LoverGuideUI");

    protected override void Draw()
    {
        base.Draw();
        SetActive("guide_1", true);
        SetActive("guide_2", false);
    }

    protected override void OnDance() => SetActive("guide_1", false);

    protected override void OnShowOver() => SetActive("guide_2", true);
}
