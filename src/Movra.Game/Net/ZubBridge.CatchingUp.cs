namespace Movra.Game;

// A server may have done what nobody heard of. The player's data then catch up with what it says.
public partial class ZubBridge
{
    /// <summary>Fired once the player's data show what nobody heard of. A page that shows more reads itself anew.</summary>
    public const string AfterTrouble = "after_trouble";

    private const string PlayerMethod = "IndexAction.run";

    /// <summary>Whether the server may have done what the player's data don't show yet.</summary>
    internal bool isBehind => m_isBehind || m_catchUp != null;

    // What nobody waits for and no answer came to.
    private readonly Queue<JsonTree> m_putOff = [];
    private bool m_isBehind, m_hasMissed;
    private JsonTree? m_catchUp;

    private long m_newest;

    /// <summary>No more is done for an answer that was lost.</summary>
    private void GiveUpAnswer(JsonTree request)
    {
        if (request != m_catchUp && !IsOfPlayerBefore(request))
            FetchMissed();
    }

    /// <summary>What the server told while the line was down is lost.</summary>
    /// <param name="isLost">False when it was heard, but late. No page asks anew then, or its own answers could make it
    /// ask without end.</param>
    public void FetchMissed(bool isLost = true)
    {
        if (GlobalManager.main_actor is not { IsDestroyed: false })
            return;
        m_hasMissed |= isLost;
        (m_isBehind, m_newest) = (true, 0);
        CatchUp();
    }

    /// <summary>
    /// Answers and socket messages tell whole amounts. One that was sent again, or that another has overtaken, puts old
    /// ones over new ones.
    /// </summary>
    /// <param name="news">Its "as_of" grows with each change of the player; servers that don't tell it are
    /// trusted.</param>
    public void CheckAge(JsonTree news)
    {
        const string age = "as_of";
        if (!news.ContainsKey(age))
            return;
        var state = news.GetInt64(age);
        news.Remove(age);
        if (state >= m_newest)
            m_newest = state;
        else if (state > 0)
            FetchMissed(isLost: false);
    }

    /// <summary>
    /// Fetches what was missed, if anything was, and what was put off, one after another. Tries once; where that fails, it
    /// comes again with the next answer to anything or the next heartbeat.
    /// </summary>
    public void CatchUp()
    {
        // The next one follows its answer.
        if (m_putOff.TryDequeue(out var request))
        {
            request["retry_count"] = m_maxRetryCount - 1;
            m_requestQueue.Enqueue(request);
        }
        if (!m_isBehind || m_catchUp != null)
            return;
        RequestCallback told = (_, _, error, player) =>
        {
            m_catchUp = null;
            // A server that refuses would do so again.
            m_isBehind |= IsAnswerLost(error) || error == Unreadable;
            if (error != "ok")
                return;
            var actor = GlobalManager.main_actor!;
            actor.GetZubPropController().CatchUp(player);
            // After more trouble meanwhile they are fetched once more.
            if (!m_hasMissed || m_isBehind)
                return;
            m_hasMissed = false;
            actor.FireEvent(AfterTrouble, null);
        };
        m_isBehind = false;
        m_catchUp = JsonTree.Create(
            "url", PlayerMethod, "req", JsonTree.Create("catch_up", 1), "handler", told, "isHandleError", true,
            "isHandleNetError", true, "act_unique_version", LocalUIDGenerator.NextUID(),
            "retry_count", m_maxRetryCount - 1, "session", m_session);
        // The player's orders wait for it, whoever calls: its answer is long, and would put old amounts over theirs.
        m_requestQueue.Enqueue(m_catchUp);
    }
}
