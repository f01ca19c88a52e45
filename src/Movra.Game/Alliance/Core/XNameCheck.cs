namespace Movra.Game;

/// <summary>Shows whether a name is available, shortly after the player has stopped typing.</summary>
public class XNameCheck : XUIBehaviour
{
    public const int MinLength = 3;
    public const int Available = 0, TooShortOrTaken = 1, NotAllowed = 2, NoResult = 4;

    private const float TypingPause = 0.5f;

    // The number of the latest check. Replies to earlier checks are ignored.
    private int m_checkNumber;

    public void ShowResult(int code)
    {
        m_checkNumber++;
        StopAllRoutines();
        xLabel("Label").Text = code is TooShortOrTaken or NotAllowed
            ? Localization.Get(code == TooShortOrTaken ? "clan_function_79" : "clan_function_80") : "";
        xSubObject("true").SetActive(code == Available);
    }

    /// <param name="sendCheck">Sends the name to the server, whose reply has the result as "code".</param>
    public void ScheduleCheck(Action<UIEventCallback> sendCheck)
    {
        ShowResult(NoResult);
        StartRoutine(CheckAfterPause(sendCheck, m_checkNumber));
    }

    private IEnumerator CheckAfterPause(Action<UIEventCallback> sendCheck, int checkNumber)
    {
        yield return Wait.Seconds(TypingPause);
        sendCheck(reply =>
        {
            if (checkNumber == m_checkNumber)
                ShowResult(reply.GetInt("code"));
        });
    }
}
