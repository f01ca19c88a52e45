namespace Movra.Game;

// A server may have done what nobody heard of. The player's data then catch up with what it says.
public partial class ZubBridge
{
    private const string PlayerMethod = "IndexAction.run";

    /// <summary>What the player gave up. If it was done all the same, its answer comes with his data.</summary>
    private readonly List<JsonTree> m_givenUp = [];

    /// <summary>Whether the server may have done what the player's data don't show yet.</summary>
    internal bool isBehind => m_isBehind || m_catchUp != null;

    private bool m_isBehind;
    private JsonTree? m_catchUp;

    private long m_newest;

    /// <summary>No more is done for an answer that was lost.</summary>
    private void GiveUpAnswer(JsonTree request)
    {
        if (request == m_catchUp || IsOfPlayerBefore(request))
            return;
        m_givenUp.Add(request);
        FetchMissed();
    }

    /// <summary>What the server told while the line was down is lost.</summary>
    public void FetchMissed()
    {
        if (GlobalManager.main_actor is not { IsDestroyed: false })
            return;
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
            FetchMissed();
    }

    /// <summary>
    /// Fetches what was missed, if anything was. Tries once; where that fails, it comes again with the next answer to
    /// anything or the next heartbeat.
    /// </summary>
    public void CatchUp()
    {
        if (!m_isBehind || m_catchUp != null)
            return;
        JsonTree[] missed = [.. m_givenUp];
        var form = JsonTree.Create("catch_up", 1);
        if (missed.Length > 0)
            form["missed"] = string.Join(',', missed.Select(static request =>
                $"{request.GetString("url")} {request.GetString("act_unique_version")}"));
        RequestCallback told = (_, _, error, player) =>
        {
            m_catchUp = null;
            // A server that refuses would do so again.
            m_isBehind |= IsAnswerLost(error) || error == Unreadable;
            if (error != "ok")
                return;
            m_givenUp.RemoveRange(0, missed.Length);
            var answers = player.GetSubJsonTree("missed");
            // The store holds parts of what was told, and handlers add to those.
            player = answers == null ? player : player.Clone();
            // Who hears of failures has heard of his.
            foreach (var request in missed.Where(static request => !request.GetBool("isHandleError")))
                if (answers?.GetSubJsonTree(request.GetString("act_unique_version")) is { } answer)
                    TakeResult(request, request.GetString("url"), FormOf(request), answer);
            GlobalManager.main_actor!.GetZubPropController().CatchUp(player);
        };
        m_isBehind = false;
        m_catchUp = JsonTree.Create(
            "url", PlayerMethod, "req", form, "handler", told, "isHandleError", true,
            "isHandleNetError", true, "act_unique_version", LocalUIDGenerator.NextUID(),
            "retry_count", m_maxRetryCount - 1);
        Request(m_catchUp);
    }
}
