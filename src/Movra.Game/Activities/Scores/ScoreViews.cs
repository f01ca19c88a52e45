namespace Movra.Game;

internal static class ScoreViews
{
    /// <summary>
    /// Shows a score, the points that are missing to the next stage, and a progress bar with the targets of all stages.
    /// </summary>
    public static void ShowScore(this SceneObject scope, int score, List<int> targets, float fill)
    {
        scope.SetText("curScores", $"{Localization.Get("personal_activity_7")}{score:N0}");
        scope.SetText(
            "nextScores",
            $"{Localization.Get("personal_activity_8")}{targets.FirstOrDefault(target => target > score, score) - score:N0}");
        scope.GetWidget<ProgressBar>("scoreArea").Value = fill;
        scope.List("targets").Fill(targets, static (mark, target) => mark.SetText("targetScore", $"{target:N0}"));
    }
}
