namespace Movra.Server;

internal sealed class SurveyAction : GameAction
{
    private const int Reward = 50;

    public void submit()
    {
        if (Player.Data.Int("survey_submit") == 1)
            throw new Refusal("msg_impossible_check");
        CurrenciesAsItems = true;
        Player.Data["survey_submit"] = 1;
        Player.Change("D", Reward);
    }
}
