namespace Movra.Server;

internal sealed class SurveyAction : GameAction
{
    public void submit()
    {
        if (Player.Data.Int("survey_submit") == 1)
            throw new RefusalException("msg_impossible_check");
        ListsCurrenciesAsItems = true;
        Player.Data["survey_submit"] = 1;
        Player.Gain(Tables["surveyreward"].At("1.item"));
    }
}
