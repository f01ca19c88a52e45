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

    /// <summary>Returns the text of a card and the picture beside it; null for a plain message.</summary>
    private static (string Text, string Picture)? Describe(JsonTree card, string content)
    {
        switch (card.GetString("chatType"))
        {
            case ChatController.EmailShare:
                return (Text("mail_content_battleShare") + TitleOf(card), MailTab.Of(MailTab.Battle).Icon);
            case ChatController.Propose:
                card.SetString("model", card.GetInt("Gender") == 1 ? "boy" : "girl");
                return (Markup.Escape(
                    $"{card.GetString("OffspringName")} ({Text(card.GetString("OffspringType"))}, {Text("adult_g_" + card.GetString("Qual"))}) "
                    + $"{Text("marry_Unite_Ask")}\n{LoverController.GetChildSKillString(card)}"),
                        "portrait_" + LoverController.GetLookName(card));
            case ChatController.Wedding:
                return (Text("marry_chat_wedding", Markup.Escape(content)),
                    ConfigManager.Row("item", "GOLD_RING").GetString("iconName"));
            default:
                return null;
        }
    }

    /// <summary>
    /// Returns the title of a shared mail. It is sent as a text, or as a text key with the keys of its arguments.
    /// </summary>
    private static string TitleOf(JsonTree card)
    {
        var title = card.GetString("titleKey");
        if (card.GetSubJsonTree("titleKey") is { } named)
        {
            title = Text(named.GetString("key"));
            // There may be fewer arguments than placeholders, because another player sent them.
            foreach (var (i, word) in named.GetStringList("replace").Index())
                title = title.Replace($"{{{i}}}", Text(word), StringComparison.Ordinal);
        }
        return title == "" ? "" : "\n" + Markup.Escape(title);
    }

    private void ShowNewMessages()
    {
        // When the player leaves his alliance, another channel is selected.
        Tabs.SetTab($"{Chat.chat_channel}", false);
        var newest = Chat.GetMessages(Chat.chat_channel).LastOrDefault();
        AddLines(DrawMessages, newest != m_newest && newest?.GetString("uid") == Lord.uidk);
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

    private static string NameOf(JsonTree line)
    {
        var name =
            WithAllianceTag(line.GetString("gSN"), $"{line.GetString("name")} {line.GetString("nickname")}".Trim());
        var home = World.GetHomeKid();
        return line.GetInt("perKid", home) == home ? name : $"#{line.GetInt("perKid")} {name}";
    }

    /// <summary>
    /// Shows the speaker's flag, offices and VIP level. The message's background is green for members of the
    /// player's alliance and gold for lords with a title from the king.
    /// </summary>
    private static void DrawRank(SceneObject side, JsonTree line)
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
        var isReport = ChatController.SharedReportOf(line) != "";
        var card = ChatController.CardOf(line);
        var (cardText, picture) = (isSystem ? null : Describe(card, content)) ?? ("", "");
        var text = isSystem ? content : cardText != "" ? $"[00829E]{cardText}[-]" : ChatText.ToMarkup(content);
        var name = isSystem ? Text("chat_system") : NameOf(line);
        var side = DrawSpeech(row, line, uid == Lord.uidk, name, text, (int)(line.GetInt64("time") / 1000));
        side.SetActive("face", !isSystem);
        side.SetActive("herald", isSystem);
        side.SetSpriteOrHide("thing", picture);
        side.GetWidget<LayoutBox>("said").Right = picture == "" ? 16 : 84;
        DrawRank(side, line);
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
                Chat.GetBattleContent(uid, ChatController.SharedReportOf(line), WhileOpen(UIReadLetterEmail.ShowShared))
            : card.GetString("chatType") == ChatController.Propose && uid != Lord.uidk
                ? () => UIChildProposeAccept.AcceptProposal(card)
            : card.GetString("chatType") == ChatController.Wedding
                ? () => LoverController.Instance.RequestWeddingView(card.GetString("OffspringId"))
            : link is not null ? () => Links.Follow(link)
            : null);
        CopyOnLongPress(bubble, content);
    }
}
