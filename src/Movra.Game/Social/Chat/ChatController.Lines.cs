namespace Movra.Game;

// Reads and sends messages for the chat screen.
public partial class ChatController
{
    public const string EmailShare = "emailShare", Propose = "propose", Wedding = "wedding";

    /// <summary>
    /// Returns the data attached to a message, such as a shared report or a marriage proposal; empty for a plain
    /// message.
    /// </summary>
    public static JsonTree GetAttachment(JsonTree message) =>
        (message.GetString("json") is { Length: > 0 } json ? JsonTree.ParseReceived(json) : null) ?? JsonTree.Empty;

    /// <summary>Returns the id of the battle report that a message shares; empty for any other message.</summary>
    public static string GetSharedReportId(JsonTree message) =>
        GetAttachment(message) is var attachment && attachment.GetString("chatType") == EmailShare
        ? attachment.GetString("battle_id") : "";

    /// <summary>
    /// Returns the messages of a channel, oldest first, without empty ones and those of blocked players.
    /// </summary>
    public List<JsonTree> GetMessages(int channel)
    {
        var blocked = Object.GetMainActorController().BlackList.Select(static lord => lord.GetString("uid"))
            .ToHashSet();
        return m_messages.GetValueOrDefault(channel)?
            .FindAll(message =>
                !blocked.Contains(message.GetString("uid"))
                    && (message.GetString("content") != "" || GetSharedReportId(message) != "")) ?? [];
    }

    public void MarkAsRead(int channel)
    {
        if (m_unread.Remove(channel))
            UIMgr.instance.OnEvent("UIMainUI", "UpdateChat");
    }

    /// <summary>Sends a message. The message appears in the chat once the server has sent it back.</summary>
    /// <param name="json">The attached data as JSON; null for a plain message.</param>
    public void SendChat(int channel, string content, string? json)
    {
        var socket = Object.Need<ZubSocketController>();
        socket.SendMsg(ZubMsgNo.REQ_CHAT, JsonTree.Create("tp", channel, "content", content, "json", json ?? ""));
        socket.NotifyIfQueued();
    }

    public void GetBattleContent(string uidk, string mailId, UIEventCallback cb) => GlobalManager.requestMgr.Request(
        "ChatAction.getBattleContent", JsonTree.Create("fuidk", uidk, "battle_id", mailId),
        (_, _, _, reply) => cb(reply));
}
