namespace Movra.Game;

// A server may have done what nobody heard of. The player's data then catch up with what it says.
public partial class ZubBridge
{
    private const string PlayerMethod = "IndexAction.run";

    private bool m_isBehind, m_isCatchingUp;

    /// <summary>No more is done for an answer that was lost.</summary>
    private void GiveUpAnswer(JsonTree request)
    {
        if (IsOfPlayerBefore(request) || GlobalManager.main_actor is not { IsDestroyed: false })
            return;
        FetchMissed();
    }

    /// <summary>What the server told while the line was down is lost.</summary>
    public void FetchMissed()
    {
        m_isBehind = true;
        CatchUp();
    }

    /// <summary>Tries once; where that fails, the next answer to anything shows that the line is back.</summary>
    private void CatchUp()
    {
        if (!m_isBehind || m_isCatchingUp)
            return;
        (m_isBehind, m_isCatchingUp) = (false, true);
        RequestCallback told = (_, _, error, player) =>
        {
            m_isCatchingUp = false;
            // A server that refuses or can't be understood would do so again.
            m_isBehind |= error is "service_notice_1" or "service_notice_2";
            if (error == "ok")
                GlobalManager.main_actor!.GetZubPropController().CatchUp(player);
        };
        Request(JsonTree.Create(
            "url", PlayerMethod, "req", JsonTree.Create("catch_up", 1), "handler", told, "isHandleError", true, "isHandleNetError", true,
            "act_unique_version", LocalUIDGenerator.NextUID(), "retry_count", m_maxRetryCount - 1));
    }
}
