namespace Movra.Game;

/// <summary>Fills the progress bar "slider" with a hero's experience within the current level.</summary>
internal static class ExpBar
{
    public static void ShowExp(this SceneObject parent, int level, int exp)
    {
        var (from, to) = (HeroController.GetHeroLevelupNeedExp(level), HeroController.GetHeroLevelupNeedExp(level + 1));
        var bar = parent.GetWidget<ProgressBar>("slider");
        bar.Value = to > from ? (float)(exp - from) / (to - from) : 1;
        bar.Object.NeedInChildren<Label>().Text = to > from ? NumberFormat.Fraction(exp - from, to - from) : "Max";
    }
}
