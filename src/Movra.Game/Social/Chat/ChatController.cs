using System.Text.RegularExpressions;

namespace Movra.Game;

/// <summary>Keeps the messages of the chat channels.</summary>
public partial class ChatController : XActorBehaviour
{
    public const int WorldChannel = 1, UnionChannel = 2, LanguageChannel = 3, HighestChannel = 4;

    private const int MaxMessages = 100;

    private readonly Dictionary<int, List<JsonTree>> m_messages = [];
    private readonly Dictionary<int, int> m_unread = [];
    private readonly HashSet<string> m_receivedIds = [];

    /// <summary>Whether the ancient realm has a channel of its own.</summary>
    public static bool OPEN_ANCIENT_CHANNEL => false;

    /// <summary>
    /// The selected channel: 1 the world, 2 the alliance, 3 the player's language, 4 the ancient realm. Players without
    /// an alliance see the world channel instead of the alliance's.
    /// </summary>
    public int chat_channel
    {
        get => PreferenceStore.Current.GetInt("ChatChannel", WorldChannel) is var chosen && chosen == UnionChannel
            && !Object.GetUnionController().isJoinUnion ? WorldChannel : chosen;
        set
        {
            PreferenceStore.Current.SetInt("ChatChannel", value);
            Object.FireEvent("new_chat", JsonTree.Empty);
        }
    }

    /// <summary>
    /// Returns the newest message of the selected channel that isn't from a blocked player. If all are, returns the
    /// oldest message. Empty if there is no message.
    /// </summary>
    public JsonTree GetNewestChatInfo()
    {
        if (m_messages.GetValueOrDefault(chat_channel) is not { Count: > 0 } messages)
            return JsonTree.Empty;
        var blocked = Object.GetPropController().GetSubJsonTreeList("BlackList")
            .Select(static player => player.GetString("uid"))
            .ToHashSet();
        return messages.FindLast(message => !blocked.Contains(message.GetString("uid"))) ?? messages[0];
    }

    /// <summary>
    /// Returns how many messages of a channel the player hasn't seen; 0 for the ancient realm's channel while he isn't
    /// there.
    /// </summary>
    public int GetChannelRedNum(int channel) =>
        channel == 4 && !GlobalManager.SELF_IN_ANCIENT ? 0 : m_unread.GetValueOrDefault(channel);

    /// <summary>
    /// Returns the key of the setting that turns notifications for a channel on or off; empty for a channel without
    /// one.
    /// </summary>
    public string GetSetKey(int channel) => channel is >= 1 and <= 3 ? $"chat_remind_{channel}" : "";

    public bool GetNeedRemind(string key) => key != "" && PreferenceStore.Current.GetInt(key, 1) == 1;

    /// <summary>Removes all messages, for example because they are in another language.</summary>
    public void ClearLocalChatMsg()
    {
        m_messages.Clear();
        m_unread.Clear();
        m_receivedIds.Clear();
    }

    /// <summary>Removes the messages of the alliance's channel when the player leaves the alliance.</summary>
    public void RemoveUnionMessages()
    {
        RemoveMessages(UnionChannel);
        m_unread.Remove(UnionChannel);
        Object.FireEvent("new_chat", JsonTree.Empty);
    }

    /// <summary>
    /// Replaces the messages of the language channel with those of another language, and marks them as read. The other
    /// channels stay.
    /// </summary>
    public void ChangeLanguage(JsonTree reply)
    {
        RemoveMessages(LanguageChannel);
        AddNewMessages(reply);
        MarkAsRead(LanguageChannel);
    }

    /// <summary>Splits a chat text into its plain "content" and the markup of its first link, "url".</summary>
    public JsonTree GetBBCodeStruct(string text)
    {
        var parts = JsonTree.Create("content", Markup.Replace(text, ""));
        if (Link.Match(text) is { Success: true } link)
            parts.SetString("url", link.Value);
        return parts;
    }

    protected override void OnStart()
    {
        base.OnStart();
        Label.DefaultEmoji = DefaultEmojiProvider.instance;
        var dispatcher = Object.GetComponent<ZubMsgDispatch>();
        dispatcher?.RegisterHandler(ZubMsgNo.ACK_CHAT, this, UpdateChat);
        dispatcher?.RegisterHandler(ZubMsgNo.ACK_SYS_NOTICE_MESSAGE, this, UpdateSystem);
    }

    private void UpdateChat(XEvent e) => AddNewMessages(e.ps);

    /// <summary>
    /// Adds the messages that haven't been received before. A message counts as unread if it was written after the
    /// login by another player who isn't blocked.
    /// </summary>
    private void AddNewMessages(JsonTree reply)
    {
        var lord = Object.GetMainActorController();
        foreach (var message in reply.GetSubJsonTreeList("chatData"))
        {
            var channel = message.GetInt("channel");
            var isRepeated = message.GetString("msgId") is { Length: > 0 } id && !m_receivedIds.Add(id);
            if (isRepeated || channel is < 1 or > 4)
                continue;
            Add(message);
            if (message.GetInt64("time") / 1000 <= lord.login_time || lord.IsUidInBlackList(message.GetString("uid")))
                continue;
            if (message.GetString("uid") != lord.uidk)
                m_unread[channel] = m_unread.GetValueOrDefault(channel) + 1;
            else if (channel == UnionChannel)
                Object.Need<TaskController>().UpdateDailyProgress("DQ_110", 1);
        }
        Object.FireEvent("new_chat", JsonTree.Empty);
    }

    /// <summary>
    /// Removes the messages of a channel and forgets their ids, so that they are accepted if the server sends them
    /// again.
    /// </summary>
    private void RemoveMessages(int channel)
    {
        if (m_messages.Remove(channel, out var removedMessages))
            m_receivedIds.ExceptWith(removedMessages.Select(static message => message.GetString("msgId")));
    }

    private void Add(JsonTree message)
    {
        var channel = message.GetInt("channel");
        if (!m_messages.TryGetValue(channel, out var messages))
            m_messages.Add(channel, messages = []);
        messages.Add(message);
        if (messages.Count > MaxMessages)
            messages.RemoveAt(0);
    }

    [GeneratedRegex(@"\[url=[^\]]*\]")]
    private static partial Regex Link { get; }

    [GeneratedRegex(@"\[(url=[^\]]*|/url|[0-9A-Fa-f]{6}|-|/?[bius])\]")]
    private static partial Regex Markup { get; }
}
