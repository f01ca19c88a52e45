namespace Movra.Game;

internal static class ScoreViews
{
    /// <summary>
    /// Shows a score, the points still needed for the next stage, and a progress bar with the targets of all stages.
    /// </summary>
    public static void ShowScore(this SceneObject parent, int score, List<int> targets, float fill)
    {
        parent.SetText("curScores", $"{Localization.Get("personal_activity_7")}{score:N0}");
        parent.SetText(
            "nextScores",
            $"{Localization.Get("personal_activity_8")}{targets.FirstOrDefault(target => target > score, score) - score:N0}");
        parent.GetWidget<ProgressBar>("scoreArea").Value = fill;
        parent.List("targets").Fill(targets, static (mark, target) => mark.SetText("targetScore", $"{target:N0}"));
    }
}
