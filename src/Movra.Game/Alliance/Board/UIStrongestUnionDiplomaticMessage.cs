using System.Text.RegularExpressions;

namespace Movra.Game;

/// <summary>An alliance's message board. Players of other alliances can write there too.</summary>
public partial class UIStrongestUnionDiplomaticMessage : XUnionUI
{
    /// <summary>
    /// A message gets a time label if it is at most TIME_DIFFUSE seconds old and was written more than
    /// CHAT_TIME_DIFFUSE seconds after the previous label.
    /// </summary>
    public const int CHAT_TIME_DIFFUSE = 120, TIME_DIFFUSE = 43200;

    private const int EmoticonCount = ChatController.EmoticonCount, FavouriteCount = 9, BoardReportType = 2;
    private const XBiaoQing.XBQ_VIEW EmoticonTarget = XBiaoQing.XBQ_VIEW.StrongestUnionDiplomaticMessageUI;

    private string gid = "", m_shownBoard = "";

    [GeneratedRegex(@"^(?:#(?<id>[0-9]{1,2})#|\{e(?<id>[0-9]{1,2})\})$")]
    private static partial Regex Emoticon { get; }

    private TextInput m_input => xWidget<TextInput>("words");

    public static void Show(string gid) => Open("StrongestUnionDiplomaticMessageUI", "gid", gid);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        // Doesn't offer a message to an alliance other than the one it was written for.
        if (e.ps.GetString("gid") != gid)
            m_input.Text = "";
        (gid, m_shownBoard) = (e.ps.GetString("gid"), "");
        SetActive("ContainerBQ", false);
        xWidget<XList>("list_union").Clear();
        SendRequest();
        Poll(() => SendRequest());
    }

    [Callable]
    public void UpdateList(JsonTree board)
    {
        var records = new List<JsonTree>();
        var lastLabelTime = 0;
        foreach (var message in board.GetSubJsonTreeList("msg")
            .Where(static message => !Lord.IsUidInBlackList(message.GetString("uidk"))))
        {
            var time = message.GetInt("time");
            if (time - lastLabelTime > CHAT_TIME_DIFFUSE && Now - time <= TIME_DIFFUSE)
                records.Add(JsonTree.Create("isTimeTag", true, "time", lastLabelTime = time));
            records.Add(message);
        }
        SetActive("Tip", records.Count == 0);
        xWidget<XList>("list_union").Refill(records, Draw);
    }

    protected override void OnStart()
    {
        base.OnStart();
        xSubObject("words_area").OnTap("btn", Send);
        m_input.Submitted = _ => Send();
        OnTap("btn_bq", ToggleEmoticons);
        Listen("update_union_mail_num", () =>
        {
            if (IsActive() && gid == Union.gid && Mail.GetMailRedNumByType(UnionRedPoint.Message) > 0)
                SendRequest();
        });
        Player.GetEventController().SetEventListener(CommonEventName.Send_BiaoQing, this, e =>
        {
            if (e.ps.GetInt("bq_form") != (int)EmoticonTarget)
                return;
            m_input.Text += e.ps.GetString("bqId");
            SetActive("ContainerBQ", false);
        });
    }

    private static void Report(JsonTree message) => UIChatReport.Show(answer =>
    {
        var reported = new JsonTree();
        foreach (var key in (string[])["uidk", "name", "gid", "time", "msg"])
            reported[key] = message.GetString(key);
        Player.GetChatController().Report(answer.GetString("type"), BoardReportType, reported.ToString(),
            static _ => ShowMessage("chat_reported"));
    });

    private void SendRequest(bool hasSentMessage = false) => Union.ViewUnionMessage(gid, board =>
    {
        // Redraws the board only if it has changed, because redrawing removes the translations that the player has
        // requested.
        if (board.ToString() is var content && content != m_shownBoard)
        {
            m_shownBoard = content;
            RedrawMessages(() => UpdateList(board), hasSentMessage);
        }
        if (gid == Union.gid)
            Mail.ClearRedByType(UnionRedPoint.Message);
    });

    private void Send()
    {
        if (Markup.Strip(m_input.Text).Trim() is { Length: > 0 } text)
            Union.SendUnionMessage(gid, text, _ =>
            {
                m_input.Text = "";
                m_input.Focus();
                SendRequest(hasSentMessage: true);
            });
        else
            ShowMessage("mail_needs_text");
    }

    private void ToggleEmoticons()
    {
        var panel = xSubObject("ContainerBQ");
        panel.SetActive(!panel.ActiveSelf);
        FillEmoticons("bqUsed", Player.GetChatController().GetBiaoQingUseList(FavouriteCount));
        FillEmoticons("bqlist", [.. Enumerable.Range(1, EmoticonCount).Select(static id => $"{id}")]);

        void FillEmoticons(string list, List<string> ids) =>
            xWidget<XList>(list).Refill(ids, static (cell, id) => cell.Need<XBiaoQing>().SetID(id, EmoticonTarget));
    }

    private void Draw(SceneObject cell, JsonTree record)
    {
        var isTimeLabel = record.GetBool("isTimeTag");
        var isOwn = record.GetString("uidk") == Lord.uidk;
        var time = record.GetInt("time");
        cell.SetActive("chat_time_cell", isTimeLabel);
        cell.SetActive("chat_panel", !isTimeLabel && !isOwn);
        cell.SetActive("chat_panel_right", isOwn);
        cell.GetWidget<XAge>("chat_time_cell").SetTime(time);
        if (isTimeLabel)
            return;
        var panel = cell.Need(isOwn ? "chat_panel_right" : "chat_panel");
        var text = record.GetString("msg");
        var emoticon = int.TryParse(Emoticon.Match(text).Groups["id"].ValueSpan, out var id)
            && id is > 0 and <= EmoticonCount ? id : 0;
        panel.SetSprite("bg", !isOwn && Union.isJoinUnion && record.GetString("gid") == Union.gid ? "di_benmeng"
            : isOwn || record.GetInt("empireTitle") != 0 ? "di_ziji" : "di_qitameng");
        panel.GetWidget<XAge>("time").SetTime(time);
        panel.SetText("name", (record.GetString("g_s_name") == "" ? "" : UnionTexts.FormatTaggedName(record) + " ")
            + $"[3DC8FF]{UnionTexts.Escaped(record, "name")}[-]");
        DrawPortrait(panel, "icon", record.GetString("head"));
        if (record.GetString("gimg") is not "" and var crest)
            panel.GetWidget<Picture>("icon").Image = crest;
        panel.SetActive("bq", emoticon != 0);
        if (emoticon != 0)
            panel.SetSprite("bq", $"emoji_{emoticon}");
        panel.SetActive("content", emoticon == 0);
        panel.SetText("content", Markup.Escape(text));
        panel.SetActive("btn", emoticon == 0 && !isOwn);
        panel.SetActive("btn_report", emoticon == 0 && !isOwn && GlobalManager.IS_NEW_MAP);
        panel.OnTap("btn", () => ToggleTranslation(panel.GetWidget<Label>("content"), text));
        panel.OnTap("btn_report", () => Report(record));
    }
}
