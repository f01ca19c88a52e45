namespace Movra.Game;

/// <summary>Tells whether a name can be had, shortly after the player has stopped typing it.</summary>
public class XNameCheck : XUIBehaviour
{
    public const int MinLength = 3;
    public const int Free = 0, TooShort = 1, Unfit = 2, Nothing = 4;

    private const float TypingPause = 0.5f;

    // Answers to what was typed before are dropped.
    private int m_question;

    public void ShowVerdict(int code)
    {
        m_question++;
        StopAllRoutines();
        xLabel("Label").Text = code is TooShort or Unfit
            ? Localization.Get(code == TooShort ? "clan_function_79" : "clan_function_80") : "";
        xSubObject("true").SetActive(code == Free);
    }

    /// <param name="ask">Sends the check; its reply has the "code".</param>
    public void Ask(Action<UIEventCallback> ask)
    {
        ShowVerdict(Nothing);
        StartRoutine(AskLater(ask, m_question));
    }

    private IEnumerator AskLater(Action<UIEventCallback> ask, int question)
    {
        yield return Wait.Seconds(TypingPause);
        ask(reply =>
        {
            if (question == m_question)
                ShowVerdict(reply.GetInt("code"));
        });
    }
}
