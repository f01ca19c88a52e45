using System.Text.RegularExpressions;

namespace Movra.Game;

/// <summary>The mail that proposes a merger: the other leader agrees or refuses, its sender can take it back.</summary>
public partial class UIReadUnionMergeEmail : XUnionMergeUI
{
    private const int Collected = 7;

    private string mailId = "";
    private int m_mailtype;
    private JsonTree m_param = [];

    [GeneratedRegex("K:([0-9]{1,3}) X:([0-9]{1,4}) Y:([0-9]{1,4})")]
    private static partial Regex Place { get; }

    /// <param name="msg">"mailId", "mailType" and the mail as "data".</param>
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
        OnMembersChanged(UpdateUI);
        OnTap("AgreeBtn", () => Answer(
            UnionTexts.Format("combine_appli_13", UnionTexts.Escaped(Leading, "cu_name"), UnionTexts.Tagged(Naming)),
            "agree_time",
            done => Union.AgreeMergeUnion(Apply.GetString("gid"), Leading.GetString("uidk"),
                Naming.GetString("gid"), done)));
        OnTap("RefuseBtn", () => Answer(
            UnionTexts.Format("combine_appli_12", UnionTexts.Tagged(Apply)), "refuse_time",
            done => Union.RefuseMergeUnion(Apply.GetString("gid"), done)));
        OnTap("CancleBtn", () => Answer(
            UnionTexts.Format("msg_cancel_02", UnionTexts.Tagged(Receive)), "cancel_time",
            done => Union.CancleMergeUnion(Receive.GetString("gid"), done)));
        OnTap("CollectEmailBtn", () => Mail.DoCollectEmail(m_mailtype, mailId, _ =>
        {
            UIMgr.instance.OnEvent("EmailUI", "OnEvent");
            ShowStar(true);
            ShowMessage("mail_function_3");
        }));
    }

    /// <summary>
    /// A line of a mail is a key with words for it, which may be keys themselves or what a player typed.
    /// </summary>
    private static string? Line(JsonTree? line) => line is null ? null : UnionTexts.Format(
        line.GetString("key"), [.. line.GetStringList("replace").Select(static word => Markup.Escape(Text(word)))]);

    private void UpdateReadEmail(JsonTree mail)
    {
        m_param = mail.GetSubJsonTree("param") ?? [];
        // The request names the applicant alone, so his choice holds and can't be changed here.
        ShowMerger(m_param, m_param, isLocked: true);
        ShowStar(m_mailtype == Collected);
        SetText("preview1", Line(mail.GetSubJsonTree("preview1")) ?? UnionTexts.Tagged(Apply, "cu_name"));
        SetText("preview2", Line(mail.GetSubJsonTree("preview2")) ?? Text("mail_title_combine_01"));
        SetText("TimeLbl",
            XDateEx.UnixTimeStampToDateTime(mail.GetInt("date")).ToString("yyyy-MM-dd HH:mm",
                CultureInfo.InvariantCulture));
        var link = mail.GetStringList("content.replace") is [_, var where]
            && Place.Match(where) is { Success: true, Groups: var at }
            ? $"[url='event:KINGDOM_POS,{at[1]},{at[2]},{at[3]}']" : "";
        SetText("Desc", link + (Line(mail.GetSubJsonTree("content")) ?? Text("combine_appli_02")));
        UpdateBtn();
    }

    private void ShowStar(bool isCollected) =>
        xWidget<Sprite>("CollectEmailBtn/icon").SetSpriteName(isCollected ? "image_xingxing" : "image_xingxingdi");

    private bool Has(string time) => m_param.GetInt(time) > 0;

    private void UpdateBtn()
    {
        var (left, isSender) = (m_param.GetInt("eTime") - Now, Apply.GetString("uidk") == Lord.uidk);
        var (isAgreed, isRefused, isCancelled) = (Has("agree_time"), Has("refuse_time"), Has("cancel_time"));
        SetActive("ContainerTime", isSender || !isCancelled);
        SetActive("label_time_des", left <= 0);
        SetActive("ContainerRemain", left > 0);
        if (left > 0 && (isSender || !isCancelled))
            xWidget<XCountdown>("label_remain_time").StartCountdown(left, XCountdown.GetModeBySeconds(left), UpdateBtn);
        SetActive("AgreeBtn", !isSender && !isCancelled && !isRefused);
        SetActive("RefuseBtn", !isSender && !isCancelled && !isAgreed);
        SetActive("CancleBtn", isSender);
        SetActive("label_apply_cancle_des", !isSender && isCancelled);
        xButton("AgreeBtn").SetEnabled(left > 0 && !isAgreed);
        xButton("RefuseBtn").SetEnabled(left > 0 && !isRefused);
        xButton("CancleBtn").SetEnabled(left > 0 && !isCancelled);
    }

    /// <param name="time">Is noted in the mail once the server has taken the answer.</param>
    private void Answer(string question, string time, Action<XUIEventCallback> send)
    {
        if (!Union.IsLeader)
            ShowMessage("guild_jurisdiction");
        else if (Has("agree_time") || Has("refuse_time"))
            ShowMessage("msg_cancel_03");
        else
            ShowConfirm(question, () => send(new XUIEventCallback(this, _ =>
            {
                m_param.SetInt(time, Now);
                UpdateBtn();
            })));
    }
}
