namespace Movra.Game;

// Resync: fetches the player's data again when a reply or socket message may have been lost, or came out of order.
public partial class ZubBridge
{
    /// <summary>
    /// Fired after a resync that followed a lost reply or message. Open screens then reload data that a resync doesn't
    /// cover.
    /// </summary>
    public const string ResyncedAfterLoss = "after_trouble";

    private const string PlayerMethod = "IndexAction.run";

    /// <summary>Whether the player's data may be outdated: a resync is needed or is running.</summary>
    internal bool needsResync => m_isOutdated || m_resyncRequest != null;

    // Background requests that got no reply and will be sent again.
    private readonly Queue<JsonTree> m_postponedRequests = [];
    private bool m_isOutdated, m_hasLostReply;
    private JsonTree? m_resyncRequest;

    private long m_newestRevision;

    /// <summary>Gives up on a lost reply and resyncs, because the server may have carried out the request.</summary>
    private void HandleLostReply(JsonTree request)
    {
        if (request != m_resyncRequest && !IsFromEarlierSession(request))
            Resync();
    }

    /// <summary>Fetches the player's data again, because the client's copy may be outdated.</summary>
    /// <param name="isLost">False if replies or messages only arrived in the wrong order. Screens then don't reload,
    /// because their own replies could arrive in the wrong order too and cause yet another reload.</param>
    public void Resync(bool isLost = true)
    {
        if (GlobalManager.main_actor is not { IsDestroyed: false })
            return;
        m_hasLostReply |= isLost;
        (m_isOutdated, m_newestRevision) = (true, 0);
        ResyncIfNeeded();
    }

    /// <summary>
    /// Resyncs if a reply or message is older than one received before it, because its old values have replaced newer
    /// ones.
    /// </summary>
    /// <param name="message">The reply or message. Its "as_of" is the player's revision, which grows with each change.
    /// Without "as_of" nothing is checked.</param>
    public void ResyncIfOutOfOrder(JsonTree message)
    {
        const string key = "as_of";
        if (!message.ContainsKey(key))
            return;
        var revision = message.GetInt64(key);
        message.Remove(key);
        if (revision >= m_newestRevision)
            m_newestRevision = revision;
        else if (revision > 0)
            Resync(isLost: false);
    }

    /// <summary>
    /// Fetches the player's data if it may be outdated, and repeats one background request that got no reply. Neither
    /// is retried at once, because the next reply or heartbeat calls this method again.
    /// </summary>
    public void ResyncIfNeeded()
    {
        // Repeat only one request at a time: its reply triggers the next.
        if (m_postponedRequests.TryDequeue(out var request))
        {
            request["retry_count"] = m_maxRetryCount - 1;
            m_requestQueue.Enqueue(request);
        }
        if (!m_isOutdated || m_resyncRequest != null)
            return;
        RequestCallback onReply = (_, _, error, player) =>
        {
            m_resyncRequest = null;
            // Resync again if this reply was lost or unreadable. After an error code the server would only refuse
            // again.
            m_isOutdated |= IsReplyLost(error) || error == UnreadableReply;
            if (error != "ok")
                return;
            var actor = GlobalManager.main_actor!;
            actor.GetZubPropController().ApplyResync(player);
            // If another reply has been lost since, the event is fired after the next resync.
            if (!m_hasLostReply || m_isOutdated)
                return;
            m_hasLostReply = false;
            actor.FireEvent(ResyncedAfterLoss, null);
        };
        m_isOutdated = false;
        m_resyncRequest = JsonTree.Create(
            "url", PlayerMethod, "req", JsonTree.Create("catch_up", 1), "handler", onReply, "isHandleError", true,
            "isHandleNetError", true, "act_unique_version", LocalUIDGenerator.NextUID(),
            "retry_count", m_maxRetryCount - 1, "session", m_session);
        // Later requests always wait for this one. Otherwise its large reply could arrive after theirs and replace
        // newer values with older ones.
        m_requestQueue.Enqueue(m_resyncRequest);
    }
}
