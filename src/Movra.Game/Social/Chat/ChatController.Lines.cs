namespace Movra.Game;

// What the chat's screen reads and sends.
public partial class ChatController
{
    public const string EmailShare = "emailShare", Propose = "propose", Wedding = "wedding";

    /// <summary>What a line carries besides its text; empty for a plain one.</summary>
    public static JsonTree CardOf(JsonTree line) =>
        (line.GetString("json") is { Length: > 0 } json ? JsonTree.ParseReceived(json) : null) ?? JsonTree.Empty;

    /// <summary>The id of the battle report that a line shares; empty for any other line.</summary>
    public static string SharedReportOf(JsonTree line) =>
        CardOf(line) is var card && card.GetString("chatType") == EmailShare ? card.GetString("battle_id") : "";

    /// <summary>The oldest first, without those of blocked lords and those that say nothing.</summary>
    public List<JsonTree> GetLines(int channel)
    {
        var blocked = Object.GetMainActorController().BlackList.Select(static lord => lord.GetString("uid"))
            .ToHashSet();
        return m_messages.GetValueOrDefault(channel)?
            .FindAll(line =>
                !blocked.Contains(line.GetString("uid"))
                    && (line.GetString("content") != "" || SharedReportOf(line) != "")) ?? [];
    }

    public void ClearRed(int channel)
    {
        if (m_unread.Remove(channel))
            UIMgr.instance.OnEvent("UIMainUI", "UpdateChat");
    }

    /// <summary>The line shows once the server has sent it back.</summary>
    /// <param name="json">Of a card; null for a plain text.</param>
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
