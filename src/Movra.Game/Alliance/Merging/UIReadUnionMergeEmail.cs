/*
 * Draws one merger mail and sends the player's answer to it. OnShow draws the mail that the caller
 * passes in, and UpdateUI reads it again through Mail; both end in UpdateReadEmail, which stores
 * the merger in m_merger and finishes with UpdateBtn. The fields "agree_time", "refuse_time" and
 * "cancel_time" of m_merger are the state: a value above 0 means that the answer was given.
 * ConfirmAnswer sends an answer and sets its field in the callback, so the buttons change without
 * another read.
 */
using System.Text.RegularExpressions;

namespace Movra.Game;

/// <summary>
/// The mail that proposes a merger. The recipient can accept or refuse the merger, and the sender can withdraw the
/// proposal.
/// </summary>
public partial class UIReadUnionMergeEmail : XUnionMergeUI
{
    private string mailId = "";
    private int m_mailtype;
    private JsonTree m_merger = [];

    [GeneratedRegex("K:([0-9]{1,4}) X:([0-9]{1,4}) Y:([0-9]{1,4})")]
    private static partial Regex Coordinates { get; }

    /// <param name="msg">Contains "mailId", "mailType" and the mail as "data".</param>
    public static void Show(JsonTree msg) => UIMgr.instance.ShowUI("ReadUnionMergeEmailUI", msg);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        (mailId, m_mailtype) = (e.ps.GetString("mailId"), e.ps.GetInt("mailType"));
        UpdateReadEmail(e.ps.GetSubJsonTree("data") ?? []);
    }

    [Callable]
    public void UpdateUI() => Mail.ReadMail(m_mailtype, mailId, WhileOpen(UpdateReadEmail));

    protected override void OnStart()
    {
        base.OnStart();
        ReloadOnMemberChange(UpdateUI);
        OnTap("AgreeBtn", () => ConfirmAnswer(
            UnionTexts.Format("combine_appli_13", UnionTexts.Escaped(LeadingUnion, "cu_name"),
                UnionTexts.FormatTaggedName(UnionWithKeptName)),
            "agree_time",
            done => Union.AgreeMergeUnion(ApplicantUnion.GetString("gid"), LeadingUnion.GetString("uidk"),
                UnionWithKeptName.GetString("gid"), done)));
        OnTap("RefuseBtn", () => ConfirmAnswer(
            UnionTexts.Format("combine_appli_12", UnionTexts.FormatTaggedName(ApplicantUnion)), "refuse_time",
            done => Union.RefuseMergeUnion(ApplicantUnion.GetString("gid"), done)));
        // Here the other alliance is the receiver, because it is the sender who withdraws; the two
        // answers above address the applicant.
        OnTap("CancleBtn", () => ConfirmAnswer(
            UnionTexts.Format("msg_cancel_02", UnionTexts.FormatTaggedName(ReceiverUnion)), "cancel_time",
            done => Union.CancleMergeUnion(ReceiverUnion.GetString("gid"), done)));
        OnTap("CollectEmailBtn", () => Mail.DoCollectEmail(m_mailtype, mailId, _ =>
        {
            UIMgr.instance.OnEvent("EmailUI", "OnEvent");
            ShowStar(true);
            ShowMessage("mail_function_3");
        }));
    }

    /// <summary>
    /// Formats a line of the mail from its text key and its arguments, which are text keys or words typed by a player.
    /// </summary>
    private static string? FormatLine(JsonTree? line) => line is null ? null : UnionTexts.Format(
        line.GetString("key"), [.. line.GetStringList("replace").Select(static word => Markup.Escape(Text(word)))]);

    /// <summary>
    /// ShowMerger has to run before the texts are set, because ApplicantUnion reads the records
    /// that it stores. The same record is passed as unions and as choice, since "param" holds both.
    /// </summary>
    private void UpdateReadEmail(JsonTree mail)
    {
        m_merger = mail.GetSubJsonTree("param") ?? [];
        // Locks the choice of leader and name, because only the sender of the proposal can make it.
        ShowMerger(m_merger, m_merger, isLocked: true);
        ShowStar(m_mailtype == MailTab.Collected || mail.GetInt("is_collected") == 1);
        SetText("preview1", FormatLine(mail.GetSubJsonTree("preview1"))
            ?? UnionTexts.FormatTaggedName(ApplicantUnion, "cu_name"));
        SetText("preview2", FormatLine(mail.GetSubJsonTree("preview2")) ?? Text("mail_title_combine_01"));
        SetText("TimeLbl",
            XDateEx.UnixTimeStampToDateTime(mail.GetInt("date")).ToString("yyyy-MM-dd HH:mm",
                CultureInfo.InvariantCulture));
        // Needs exactly two replacement words, the second with coordinates. "K:12 X:345 Y:678"
        // puts a link with the event KINGDOM_POS,12,345,678 in front of the text; anything else
        // gives no link.
        var link = mail.GetStringList("content.replace") is [_, var position]
            && Coordinates.Match(position) is { Success: true, Groups: var groups }
            ? $"[url='event:KINGDOM_POS,{groups[1]},{groups[2]},{groups[3]}']" : "";
        SetText("Desc", link + (FormatLine(mail.GetSubJsonTree("content")) ?? Text("combine_appli_02")));
        UpdateBtn();
    }

    private void ShowStar(bool isCollected) =>
        xWidget<Sprite>("CollectEmailBtn/icon").SetSpriteName(isCollected ? "image_xingxing" : "image_xingxingdi");

    private bool HasTime(string timeField) => m_merger.GetInt(timeField) > 0;

    /// <summary>
    /// Derives the button states from m_merger and the time, and passes itself to the countdown so
    /// that they can be derived again. With an eTime of 1000 and a Now of 940, 60 seconds are left;
    /// from 1000 on, all three buttons are disabled.
    /// </summary>
    private void UpdateBtn()
    {
        var (left, isSender) = (m_merger.GetInt("eTime") - Now, ApplicantUnion.GetString("uidk") == Lord.uidk);
        var (isAgreed, isRefused, isCancelled) =
            (HasTime("agree_time"), HasTime("refuse_time"), HasTime("cancel_time"));
        SetActive("ContainerTime", isSender || !isCancelled);
        SetActive("label_time_des", left <= 0);
        SetActive("ContainerRemain", left > 0);
        if (left > 0 && (isSender || !isCancelled))
            xWidget<XCountdown>("label_remain_time").StartCountdown(left, XCountdown.GetModeBySeconds(left), UpdateBtn);
        // The sender sees only the withdraw button. For the recipient, accepting hides the refuse
        // button and leaves a disabled accept button as the sign of his answer, and refusing does
        // the reverse. A withdrawal hides both and shows a label instead.
        SetActive("AgreeBtn", !isSender && !isCancelled && !isRefused);
        SetActive("RefuseBtn", !isSender && !isCancelled && !isAgreed);
        SetActive("CancleBtn", isSender);
        SetActive("label_apply_cancle_des", !isSender && isCancelled);
        xButton("AgreeBtn").SetEnabled(left > 0 && !isAgreed);
        xButton("RefuseBtn").SetEnabled(left > 0 && !isRefused);
        xButton("CancleBtn").SetEnabled(left > 0 && !isCancelled);
    }

    /// <param name="timeField">The field of the mail that stores when this answer was given.</param>
    private void ConfirmAnswer(string question, string timeField, Action<XUIEventCallback> send)
    {
        // Only a leader can answer, and only while the proposal is neither accepted nor refused.
        // UpdateBtn deals with withdrawn and expired proposals by hiding or disabling the buttons.
        if (!Union.IsLeader)
            ShowMessage("guild_jurisdiction");
        else if (HasTime("agree_time") || HasTime("refuse_time"))
            ShowMessage("msg_cancel_03");
        else
            ShowConfirm(question, () => send(new XUIEventCallback(this, _ =>
            {
                m_merger.SetInt(timeField, Now);
                UpdateBtn();
            })));
    }
}
