namespace Movra.Game;

/// <summary>The chat, with a tab for each channel.</summary>
public class UIChat : SocialScreen
{
    private const XBiaoQing.XBQ_VIEW View = XBiaoQing.XBQ_VIEW.ChatUI;

    // The opening tag of the link that is sent with the next message.
    private string m_link = "";

    private JsonTree? m_newest;

    private TextInput Input => xWidget<TextInput>("words");

    private UIToggleEx Tabs => xWidget<UIToggleEx>("Tabs");

    public static void Show(string text) => Open("ChatUI", "text", text);

    public static void ShowUnion()
    {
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
            if (e.ps.GetInt("bq_form") != (int)View)
                return;
            Input.Text += e.ps.GetString("bqId");
            SetActive("ContainerBQ", false);
        });
    }

    protected override void Draw()
    {
        var offered = Chat.GetBBCodeStruct(Args.GetString("text"));
        (Input.Text, m_link) = (offered.GetString("content"), offered.GetString("url"));
        SetActive("ContainerBQ", false);
        Tabs.SetTab($"{Chat.chat_channel}", false);
        DrawMessages();
        ScrollToEnd();
    }

    private void OnTab()
    {
        var channel = int.Parse(Tabs.currentTab!.Name, CultureInfo.InvariantCulture);
        if (channel == ChatController.UnionChannel && !CheckUnion())
            Tabs.SetTab($"{Chat.chat_channel}", false);
        else
            Chat.chat_channel = channel;
        DrawMessages();
        ScrollToEnd();
    }

    private void Send()
    {
        if (!DebugCommands.TryRun(Input.Text))
        {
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
            cell.Need<XBiaoQing>().SetID(id, View));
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
                attachment.SetString("model", attachment.GetInt("Gender") == 1 ? "boy" : "girl");
                return (Markup.Escape(
                    $"{attachment.GetString("OffspringName")} ({Text(attachment.GetString("OffspringType"))}, {Text("adult_g_" + attachment.GetString("Qual"))}) "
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
        var title = attachment.GetString("titleKey");
        if (attachment.GetSubJsonTree("titleKey") is { } named)
        {
            title = Text(named.GetString("key"));
            // Replaces only the placeholders for which there are arguments. There may be too few, because another
            // player sent them.
            foreach (var (i, word) in named.GetStringList("replace").Index())
                title = title.Replace($"{{{i}}}", Text(word), StringComparison.Ordinal);
        }
        return title == "" ? "" : "\n" + Markup.Escape(title);
    }

    private void ShowNewMessages()
    {
        // Updates the selected tab, because the channel changes when the player leaves his alliance.
        Tabs.SetTab($"{Chat.chat_channel}", false);
        var newest = Chat.GetMessages(Chat.chat_channel).LastOrDefault();
        RedrawMessages(DrawMessages, newest != m_newest && newest?.GetString("uid") == Lord.uidk);
    }

    private void DrawMessages()
    {
        Chat.ClearRed(Chat.chat_channel);
        for (var channel = ChatController.WorldChannel; channel <= ChatController.LanguageChannel; channel++)
            Tabs.Object.Need($"{channel}").SetActive("point", Chat.GetChannelRedNum(channel) > 0);
        var lines = Chat.GetMessages(Chat.chat_channel);
        SetActive("Tip", lines.Count == 0);
        List("lines").Refill(lines, DrawMessage);
        m_newest = lines.LastOrDefault();
    }

    private static string FormatName(JsonTree line)
    {
        var name =
            WithAllianceTag(line.GetString("gSN"), $"{line.GetString("name")} {line.GetString("nickname")}".Trim());
        var homeKingdom = World.GetHomeKid();
        return line.GetInt("perKid", homeKingdom) == homeKingdom ? name : $"#{line.GetInt("perKid")} {name}";
    }

    /// <summary>
    /// Shows the sender's flag, offices and VIP level. The message's background is green for members of the player's
    /// alliance and gold for lords with a title from the king.
    /// </summary>
    private static void DrawSenderStatus(SceneObject side, JsonTree line)
    {
        var (title, post, vip) = (line.GetInt("title"), line.GetInt("unionTitle"), line.GetInt("vipLv"));
        side.SetSpriteOrHide("flag", line.GetString("countryCode") is { Length: > 0 } country ? "flag_" + country : "");
        side.SetSpriteOrHide("office", title > 0 ? $"kingdom_title_{title}" : "");
        side.SetSpriteOrHide("post", post > 0 ? $"union_title_{post}" : "");
        side.SetActive("vip", vip > 0);
        side.SetText("vip", $"VIP {vip}");
        var isAlly = Union.isJoinUnion && line.GetString("gid") == Union.gid;
        side.GetWidget<Sprite>("ground").Color = XColorTable.BBCodeToColor(
            title > 0 ? "FFE2A0" : isAlly ? "DDF4C8" : "FFFFFF");
    }

    private void DrawMessage(SceneObject row, JsonTree line)
    {
        var (content, uid, isSystem) = (line.GetString("content"), line.GetString("uid"), line.GetBool("isSystem"));
        var isReport = ChatController.GetSharedReportId(line) != "";
        var attachment = ChatController.GetAttachment(line);
        var (cardText, picture) = (isSystem ? null : Describe(attachment, content)) ?? ("", "");
        var text = isSystem ? content : cardText != "" ? $"[00829E]{cardText}[-]" : ChatText.ToMarkup(content);
        var name = isSystem ? Text("chat_system") : FormatName(line);
        var side = DrawSpeech(row, line, uid == Lord.uidk, name, text, (int)(line.GetInt64("time") / 1000));
        side.SetActive("face", !isSystem);
        side.SetActive("herald", isSystem);
        side.SetSpriteOrHide("thing", picture);
        side.GetWidget<LayoutBox>("said").Right = picture == "" ? 16 : 84;
        DrawSenderStatus(side, line);
        side.Need("face").SetListener(() =>
        {
            if (uid == Lord.uidk)
                UIViewLordInfo.Show(uid);
            else
                UIChatInfo.Show(line);
        });
        var bubble = side.Need("bubble");
        var link = isSystem
            ? Chat.GetBBCodeStruct(content).GetString("url") is { Length: > 0 } mark ? mark["[url=".Length..^1] : null
            : ChatText.FindLink(content);
        bubble.SetListener(
            isReport ? () =>
                Chat.GetBattleContent(uid, ChatController.GetSharedReportId(line),
                    WhileOpen(UIReadLetterEmail.ShowShared))
            : attachment.GetString("chatType") == ChatController.Propose && uid != Lord.uidk
                ? () => UIChildProposeAccept.AcceptProposal(attachment)
            : attachment.GetString("chatType") == ChatController.Wedding
                ? () => LoverController.Instance.RequestWeddingView(attachment.GetString("OffspringId"))
            : link is not null ? () => Links.Follow(link)
            : null);
        CopyOnLongPress(bubble, content);
    }
}
