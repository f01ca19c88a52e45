namespace Movra.Game;

internal static class ScoreViews
{
    /// <summary>A score on its way through the targets of its stages.</summary>
    public static void ShowScore(this SceneObject scope, int score, List<int> targets, float share)
    {
        scope.SetText("curScores", $"{Localization.Get("personal_activity_7")}{score:N0}");
        scope.SetText(
            "nextScores",
            $"{Localization.Get("personal_activity_8")}{targets.FirstOrDefault(target => target > score, score) - score:N0}");
        scope.GetWidget<ProgressBar>("scoreArea").Value = share;
        scope.List("targets").Fill(targets, static (mark, target) => mark.SetText("targetScore", $"{target:N0}"));
    }
}
