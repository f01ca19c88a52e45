namespace Movra.Game;

/// <summary>Shows the mails between the player and another lord as a conversation.</summary>
public class UIReadPersonEmail : SocialScreen
{
    private JsonTree m_thread = JsonTree.Empty;

    private TextInput Input => xWidget<TextInput>("words");

    /// <param name="thread">An existing conversation; null for a new one.</param>
    /// <param name="recipient">The "uidk" and "name" of the lord with whom a new conversation begins.</param>
    public static void Show(string text, JsonTree? thread, JsonTree? recipient) =>
        Open("ReadPersonEmailUI", "text", text, "data", thread ?? recipient);

    /// <summary>Opens the conversation with a lord, or begins a new one.</summary>
    public static void ShowConversation(JsonTree recipient) =>
        FindThread(recipient.GetString("uidk"), thread => Show("", thread, recipient));

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("SendBtn", Send);
        Input.Submitted = _ => Send();
        Listen("update_mail_num", () =>
        {
            if (Mail.GetMailRedNumByType(MailTab.FindByType(MailTab.Personal).RedType) > 0)
                FindThread(m_thread.GetString("uidk"), thread => DrawIfShown(thread, hasOwnMessage: false));
        });
    }

    protected override void Draw()
    {
        Input.Text = Args.GetString("text");
        DrawThread(Args.SubTree("data"));
        ScrollToEnd();
    }

    private static void FindThread(string uidk, Action<JsonTree?> onFound) =>
        Mail.GetMailTypeAllData(MailTab.Personal, mails =>
        {
            if (mails.SubTrees().FirstOrDefault(mail => mail.Row.GetString("uidk") == uidk).Key is { } id)
                Mail.ReadMail(MailTab.Personal, id, thread => onFound(thread));
            else
                onFound(null);
        }, true);

    private void Send()
    {
        if (ChatText.Compose(Input.Text) is not { Length: > 0 } text)
        {
            ShowMessage("mail_needs_text");
            return;
        }
        Union.WriteEmailToOtherPlayer("", text, m_thread.GetString("uidk"), thread =>
        {
            Input.Text = "";
            Input.Focus();
            DrawIfShown(thread, hasOwnMessage: true);
            UIMgr.instance.OnEvent("EmailUI", "OnEvent");
        });
    }

    private void DrawIfShown(JsonTree? thread, bool hasOwnMessage)
    {
        if (IsActive() && thread?.GetString("uidk") == m_thread.GetString("uidk"))
            RedrawMessages(() => DrawThread(thread), hasOwnMessage);
    }

    private void DrawThread(JsonTree thread)
    {
        m_thread = thread;
        SetText("bar/title", UnionTexts.Escaped(thread, "name"));
        SetActive("Tip", !thread.ContainsKey("thread"));
        List("lines").Refill([.. thread.GetSubJsonTreeList("thread")], (row, message) =>
        {
            var (text, uidk) = (message.GetString("text"), message.GetString("uidk"));
            var side =
                DrawSpeech(row, message, uidk == Lord.uidk, UnionTexts.Escaped(message, "name"),
                    ChatText.ToMarkup(text),
                message.GetInt("date"));
            side.Need("face").SetListener(() => UIViewLordInfo.Show(uidk));
            var bubble = side.Need("bubble");
            bubble.SetListener(ChatText.FindLink(text) is { } link ? () => FollowTappedLink(side, link) : null);
            CopyOnLongPress(bubble, text);
        });
    }
}
