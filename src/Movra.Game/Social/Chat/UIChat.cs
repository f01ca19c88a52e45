/*
 * Shows the messages of the channel that ChatController stores as selected, and sends what the
 * player types to it. Draw fills the input from the arguments and draws the list; after that,
 * "new_chat" events and changes of the blacklist lead through ShowNewMessages to DrawMessages,
 * which also marks the channel as read. The tabs only mirror chat_channel, so code that changes
 * the channel must set that property, which fires "new_chat" itself. DrawMessage builds each row
 * and decides what a tap on its bubble opens.
 */
namespace Movra.Game;

/// <summary>The chat, with a tab for each channel.</summary>
public class UIChat : SocialScreen
{
    private const XBiaoQing.XBQ_VIEW EmoticonView = XBiaoQing.XBQ_VIEW.ChatUI;

    // The opening tag of the link that is sent with the next message.
    private string m_link = "";

    /// <summary>
    /// The last message of the list when it was last drawn; null if the list was empty.
    /// ShowNewMessages compares with it to notice a new message.
    /// </summary>
    private JsonTree? m_newest;

    private TextInput Input => xWidget<TextInput>("words");

    private UIToggleEx Tabs => xWidget<UIToggleEx>("Tabs");

    public static void Show(string text) => Open("ChatUI", "text", text);

    public static void ShowUnionChannel()
    {
        // Set before the screen opens, because Draw selects the tab from the stored channel.
        Chat.chat_channel = ChatController.UnionChannel;
        Show("");
    }

    protected override void OnStart()
    {
        base.OnStart();
        Tabs.SetListener(OnTab);
        OnTap("SendBtn", Send);
        Input.Submitted = _ => Send();
        OnTap("btn_bq", ToggleEmoticons);
        Listen("new_chat", () => RedrawSoon(ShowNewMessages));
        RedrawOn(ShowNewMessages, "BlackList");
        Player.GetEventController().SetEventListener(CommonEventName.Send_BiaoQing, this, e =>
        {
            // Emoticons of other screens fire the same event. Those of this screen send 0, while
            // for example StrongestUnionDiplomaticMessageUI sends 4.
            if (e.ps.GetInt("bq_form") != (int)EmoticonView)
                return;
            Input.Text += e.ps.GetString("bqId");
            SetActive("ContainerBQ", false);
        });
    }

    protected override void Draw()
    {
        // The input shows only the plain text, and the link's opening tag waits in m_link until
        // the text is sent. For example, "[url=a]Hi[/url]" gives "Hi" and "[url=a]".
        var initialText = Chat.GetBBCodeStruct(Args.GetString("text"));
        (Input.Text, m_link) = (initialText.GetString("content"), initialText.GetString("url"));
        SetActive("ContainerBQ", false);
        Tabs.SetTab($"{Chat.chat_channel}", false);
        DrawMessages();
        ScrollToEnd();
    }

    private void OnTab()
    {
        // The tabs must be named after the channel numbers, because any other name makes the
        // parsing fail.
        var channel = int.Parse(Tabs.currentTab!.Name, CultureInfo.InvariantCulture);
        // If the alliance's channel is refused, the stored channel stays as it was, and the tab is
        // set back to it.
        if (channel == ChatController.UnionChannel && !CheckUnion())
            Tabs.SetTab($"{Chat.chat_channel}", false);
        else
            Chat.chat_channel = channel;
        DrawMessages();
        ScrollToEnd();
    }

    private void Send()
    {
        // A text that runs as a debug command isn't sent as a message. The input and the link are
        // cleared in each case, so a link applies to one message at most.
        if (!DebugCommands.TryRun(Input.Text))
        {
            // Compose puts a waiting link around the whole text; without one, it turns typed
            // positions into links. It returns an empty text if only spaces were typed, and then
            // the player gets a message instead.
            if (ChatText.Compose(Input.Text, m_link) is { Length: > 0 } content)
                Chat.SendChat(Chat.chat_channel, content, null);
            else
                ShowMessage("mail_needs_text");
        }
        (Input.Text, m_link) = ("", "");
        Input.Focus();
    }

    private void ToggleEmoticons()
    {
        SetActive("ContainerBQ", !xSubObject("ContainerBQ").ActiveSelf);
        List("bqlist").Refill(Chat.GetBiaoQingUseList(ChatController.EmoticonCount), static (cell, id) =>
            cell.Need<XBiaoQing>().SetID(id, EmoticonView));
    }

    /// <summary>Returns the text and the picture for data attached to a message; null for a plain message.</summary>
    private static (string Text, string Picture)? Describe(JsonTree attachment, string content)
    {
        switch (attachment.GetString("chatType"))
        {
            case ChatController.EmailShare:
                return (Text("mail_content_battleShare") + FormatTitle(attachment),
                    MailTab.FindByType(MailTab.Battle).Icon);
            case ChatController.Propose:
                // Written into the attachment itself, so GetLookName and, after a tap,
                // AcceptProposal receive it with the model set.
                attachment.SetString("model", attachment.GetInt("Gender") == 1 ? "boy" : "girl");
                // Escaped as a whole, because the offspring's name comes with the message and
                // could contain markup.
                return (Markup.Escape(
                    $"{attachment.GetString("OffspringName")} ({Text(attachment.GetString("OffspringType"))}, {Text("adult_g_" + attachment.GetString("Qual"))})"
                    + $"{Text("marry_Unite_Ask")}\n{LoverController.GetChildSKillString(attachment)}"),
                        "portrait_" + LoverController.GetLookName(attachment));
            case ChatController.Wedding:
                return (Text("marry_chat_wedding", Markup.Escape(content)),
                    ConfigManager.Row("item", "GOLD_RING").GetString("iconName"));
            default:
                return null;
        }
    }

    /// <summary>
    /// Returns the title of a shared mail. The title was sent as a text, or as a text key with the keys of its
    /// arguments.
    /// </summary>
    private static string FormatTitle(JsonTree attachment)
    {
        // Stays in use only if the title was sent as a text; a title sent as a key is looked up
        // below.
        var title = attachment.GetString("titleKey");
        if (attachment.GetSubJsonTree("titleKey") is { } titleText)
        {
            title = Text(titleText.GetString("key"));
            // Replaces only the placeholders for which there are arguments. There may be too few, because another
            // player sent them.
            foreach (var (i, word) in titleText.GetStringList("replace").Index())
                title = title.Replace($"{{{i}}}", Text(word), StringComparison.Ordinal);
        }
        // Escaped after the arguments are inserted, so that markup in them is covered too. With
        // one argument, "{0} and {1}" keeps its "{1}". An empty title adds no line.
        return title == "" ? "" : "\n" + Markup.Escape(title);
    }

    private void ShowNewMessages()
    {
        // Updates the selected tab, because the channel changes when the player leaves his alliance.
        Tabs.SetTab($"{Chat.chat_channel}", false);
        // Must be compared before DrawMessages runs, because that overwrites m_newest. The flag is
        // true only if the last message has changed and is the player's own; it is false for an
        // empty channel.
        var newest = Chat.GetMessages(Chat.chat_channel).LastOrDefault();
        RedrawMessages(DrawMessages, newest != m_newest && newest?.GetString("uid") == Lord.uidk);
    }

    private void DrawMessages()
    {
        // Comes before the points are updated, so that the selected tab doesn't show one for
        // messages that are now on the screen.
        Chat.MarkAsRead(Chat.chat_channel);
        for (var channel = ChatController.WorldChannel; channel <= ChatController.LanguageChannel; channel++)
            Tabs.Object.Need($"{channel}").SetActive("point", Chat.GetChannelRedNum(channel) > 0);
        var messages = Chat.GetMessages(Chat.chat_channel);
        SetActive("Tip", messages.Count == 0);
        List("lines").Refill(messages, DrawMessage);
        m_newest = messages.LastOrDefault();
    }

    private static string FormatName(JsonTree message)
    {
        // Trimming removes the space that is left over if the name or the nickname is empty.
        var name =
            WithAllianceTag(message.GetString("gSN"),
                $"{message.GetString("name")} {message.GetString("nickname")}".Trim());
        var homeKingdom = World.GetHomeKid();
        // Only senders from another kingdom get its number, such as "#12 Name" if the player's
        // home isn't 12. A message without "perKid" counts as being from the home kingdom.
        return message.GetInt("perKid", homeKingdom) == homeKingdom ? name : $"#{message.GetInt("perKid")} {name}";
    }

    /// <summary>
    /// Shows the sender's flag, offices and VIP level. The message's background is green for members of the player's
    /// alliance and gold for lords with a title from the king.
    /// </summary>
    private static void DrawSenderStatus(SceneObject side, JsonTree message)
    {
        // Zero means that the sender has no such title, post or VIP level, and hides the matching
        // sprite or label.
        var (title, post, vip) = (message.GetInt("title"), message.GetInt("unionTitle"), message.GetInt("vipLv"));
        side.SetSpriteOrHide("flag", message.GetString("countryCode") is { Length: > 0 } country
            ? "flag_" + country : "");
        side.SetSpriteOrHide("office", title > 0 ? $"kingdom_title_{title}" : "");
        side.SetSpriteOrHide("post", post > 0 ? $"union_title_{post}" : "");
        side.SetActive("vip", vip > 0);
        side.SetText("vip", $"VIP {vip}");
        // The first check is needed because two empty alliance ids would otherwise count as a
        // match.
        var isAlly = Union.isJoinUnion && message.GetString("gid") == Union.gid;
        // A title goes before the alliance, so an ally with a title gets gold.
        side.GetWidget<Sprite>("ground").Color = XColorTable.BBCodeToColor(
            title > 0 ? "FFE2A0" : isAlly ? "DDF4C8" : "FFFFFF");
    }

    private void DrawMessage(SceneObject row, JsonTree message)
    {
        var (content, uid, isSystem) =
            (message.GetString("content"), message.GetString("uid"), message.GetBool("isSystem"));
        var isReport = ChatController.GetSharedReportId(message) != "";
        var attachment = ChatController.GetAttachment(message);
        // System messages are never described as cards, so their attachment gives neither text nor
        // picture.
        var (cardText, picture) = (isSystem ? null : Describe(attachment, content)) ?? ("", "");
        // System texts keep their markup. Describe has already escaped the sent parts of a card's
        // text, and ToMarkup converts everything else.
        var text = isSystem ? content : cardText != "" ? $"[00829E]{cardText}[-]" : ChatText.ToMarkup(content);
        var name = isSystem ? Text("chat_system") : FormatName(message);
        // The division must come before the cast, because a time in milliseconds such as
        // 1,700,000,000,000 doesn't fit into an int, while 1,700,000,000 does.
        var side = DrawSpeech(row, message, uid == Lord.uidk, name, text, (int)(message.GetInt64("time") / 1000));
        side.SetActive("face", !isSystem);
        side.SetActive("herald", isSystem);
        side.SetSpriteOrHide("thing", picture);
        side.GetWidget<LayoutBox>("said").Right = picture == "" ? 16 : 84;
        DrawSenderStatus(side, message);
        side.Need("face").SetListener(() =>
        {
            if (uid == Lord.uidk)
                UIViewLordInfo.Show(uid);
            else
                UIChatInfo.Show(message);
        });
        var bubble = side.Need("bubble");
        // A system message may link to anything: its tag loses "[url=" and the final "]", so
        // "[url=abc]" gives "abc". In a player's message, only links to map positions count.
        var link = isSystem
            ? Chat.GetBBCodeStruct(content).GetString("url") is { Length: > 0 } linkTag
            ? linkTag["[url=".Length..^1] : null
            : ChatText.FindLink(content);
        // The first case that applies wins: a shared report, a proposal from someone else, a
        // wedding, then a link. The player can't accept his own proposal, so a tap on it falls
        // through to the later cases.
        bubble.SetListener(
            isReport ? () =>
                Chat.GetBattleContent(uid, ChatController.GetSharedReportId(message),
                    WhileOpen(UIReadLetterEmail.ShowShared))
            : attachment.GetString("chatType") == ChatController.Propose && uid != Lord.uidk
                ? () => UIChildProposeAccept.AcceptProposal(attachment)
            : attachment.GetString("chatType") == ChatController.Wedding
                ? () => LoverController.Instance.RequestWeddingView(attachment.GetString("OffspringId"))
            : link is not null ? () => FollowTappedLink(side, link)
            : null);
        CopyOnLongPress(bubble, content);
    }
}
