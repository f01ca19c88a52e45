namespace Movra.Game;

// Resync: fetches the player's data again when a reply or socket message may have been lost, or came out of order.
public partial class ZubBridge
{
    /// <summary>Fired after a resync due to a loss. Pages then reload what isn't part of the player's data.</summary>
    public const string ResyncedAfterLoss = "after_trouble";

    private const string PlayerMethod = "IndexAction.run";

    /// <summary>Whether the player's data may be outdated: a resync is due or under way.</summary>
    internal bool needsResync => m_isBehind || m_catchUp != null;

    // Background requests that got no reply and are to be sent again.
    private readonly Queue<JsonTree> m_putOff = [];
    private bool m_isBehind, m_hasMissed;
    private JsonTree? m_catchUp;

    private long m_newest;

    /// <summary>Gives up a lost reply and resyncs, as the server may have carried out the request.</summary>
    private void GiveUpReply(JsonTree request)
    {
        if (request != m_catchUp && !IsOfPlayerBefore(request))
            Resync();
    }

    /// <summary>Fetches the player's data again, as they may be outdated.</summary>
    /// <param name="isLost">False if something only came out of order. Pages don't reload then: their own replies could
    /// come out of order too, and make them reload without end.</param>
    public void Resync(bool isLost = true)
    {
        if (GlobalManager.main_actor is not { IsDestroyed: false })
            return;
        m_hasMissed |= isLost;
        (m_isBehind, m_newest) = (true, 0);
        ResyncIfNeeded();
    }

    /// <summary>
    /// Resyncs if a reply or socket message is older than one before it, as its old totals replace the new ones.
    /// </summary>
    /// <param name="news">Its "as_of" is the player's revision, which grows with each change. Without one it isn't
    /// checked.</param>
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
            Resync(isLost: false);
    }

    /// <summary>
    /// Fetches the player's data if they may be outdated, and repeats a background request that got no reply. Each is
    /// tried once; if it fails, the next reply or heartbeat calls this again.
    /// </summary>
    public void ResyncIfNeeded()
    {
        // One at a time: its reply triggers the next.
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
            // Not after an error code: the server would refuse again.
            m_isBehind |= IsReplyLost(error) || error == Unreadable;
            if (error != "ok")
                return;
            var actor = GlobalManager.main_actor!;
            actor.GetZubPropController().ApplyResync(player);
            // If more was lost meanwhile, the event waits for the next resync.
            if (!m_hasMissed || m_isBehind)
                return;
            m_hasMissed = false;
            actor.FireEvent(ResyncedAfterLoss, null);
        };
        m_isBehind = false;
        m_catchUp = JsonTree.Create(
            "url", PlayerMethod, "req", JsonTree.Create("catch_up", 1), "handler", told, "isHandleError", true,
            "isHandleNetError", true, "act_unique_version", LocalUIDGenerator.NextUID(),
            "retry_count", m_maxRetryCount - 1, "session", m_session);
        // Later requests always wait for this one: its reply is long, and its older amounts would replace theirs.
        m_requestQueue.Enqueue(m_catchUp);
    }
}
