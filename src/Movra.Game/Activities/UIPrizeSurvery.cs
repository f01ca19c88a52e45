namespace Movra.Game;

/// <summary>A questionnaire with a reward.</summary>
public static class UIPrizeSurvery
{
    public static void Show() => UIMgr.instance.ShowUI("PrizeSurveyUI");
}
