using System.Text.RegularExpressions;

namespace Movra.Game;

// Shows the newest chat message.
public partial class UIMain
{
    private static readonly string[] s_channelIcons = ["btn_shijiepindao", "btn_lianmeng", "image_liaotian",
        "btn_ANCIENT"];

    [GeneratedRegex("^#([0-9]{1,2})#$")]
    private static partial Regex Emoticon { get; }

    [Callable]
    public void UpdateChat()
    {
        // The whole lower area is hidden while the player places a building.
        SetActive("chat_area",
            Player.GetZubCityController().castleLevel > 1 && FindChild("MainUIButtom") is { ActiveSelf: true });
        var chat = Player.GetChatController();
        var message = chat.GetNewestChatInfo();
        if (chat.chat_channel is >= 1 and <= 4 and var channel)
            xWidget<Sprite>("chat_area/chat").SetSpriteName(s_channelIcons[channel - 1]);
        SetActive("chat_area/bq", false);
        if (FindWidget<Label>("chat_area/lbl234") is not { } label)
            return;
        label.Text = "";
        label.Overflow = LabelOverflow.ShrinkContent;
        (label.Width, label.Height) = (450, 33);
        if (!message.IsEmpty)
            ShowLine(label, message);
        OnUpdateChatTip(null);
    }

    public string GetChatStr(JsonTree chat) => SenderOf(chat) + Markup.Escape(ContentOf(chat));

    public void OnUpdateChatPanel(XEvent e) => UpdateChat();

    /// <summary>
    /// Updates the dots of the chat channels. A dot is lit if its channel has new messages and the player hasn't muted
    /// the channel.
    /// </summary>
    public void OnUpdateChatTip(XEvent? e)
    {
        var chat = Player.GetChatController();
        for (var channel = 1; channel <= s_channelIcons.Length; channel++)
        {
            if (FindWidget<Sprite>($"chat_area/tipPoint/tip_{channel}") is not { } tip)
                continue;
            var isOpen = channel != 4 || ChatController.OPEN_ANCIENT_CHANNEL;
            tip.Object.SetActive(isOpen);
            tip.Object.FindSubObject($"xiaohuangdian_{channel}")?.SetActive(
                isOpen && chat.GetChannelRedNum(channel) > 0 && chat.GetNeedRemind(chat.GetSetKey(channel)));
        }
    }

    private static string ContentOf(JsonTree chat) => chat.GetString("content").ReplaceLineEndings(" ");

    private static string SenderOf(JsonTree chat) =>
        (chat.GetString("gSN") is { Length: > 0 } group ? Markup.Escape($"[{group}]") : "")
            + Markup.Escape(chat.GetString("name")) + " : ";

    private void ShowLine(Label label, JsonTree message)
    {
        var content = ContentOf(message);
        var sender = $"[FFFFFF]{SenderOf(message)}[-]";
        var attachment = ChatController.GetAttachment(message);
        if (message.GetBool("isSystem"))
        {
            label.Text = $"[FFFFFF]{content}[-]";
        }
        else if (Emoticon.Replace(content, "$1") is var emoticon && emoticon != content)
        {
            label.Text = sender;
            ShowEmoticon(label, emoticon);
        }
        else
        {
            label.Text = attachment.IsEmpty ? sender + ChatText.ToMarkup(content)
                : attachment.GetString("chatType") == ChatController.EmailShare
                    ? $"[FFFFFF]{SenderOf(message)}{Localization.Get("mail_content_battleShare")}[-]"
                : attachment.GetString("chatType") == ChatController.Wedding
                    ? $"{sender}{Localization.Format("marry_chat_wedding", Markup.Escape(content))}"
                : GetChatStr(message);
        }
    }

    private void ShowEmoticon(Label label, string id)
    {
        if (FindWidget<XBiaoQing>("chat_area/bq") is not { } emoticon)
            return;
        emoticon.Object.SetActive(true);
        emoticon.SetID(id, XBiaoQing.XBQ_VIEW.UIMainUI);
        // Fits the label to its text, because the emoticon is placed at the end of the label.
        label.Overflow = LabelOverflow.ResizeFreely;
    }
}
