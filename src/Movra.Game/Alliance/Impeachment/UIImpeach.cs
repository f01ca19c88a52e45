namespace Movra.Game;

/// <summary>Starts a vote on impeaching the leader, and lets the player vote.</summary>
public class UIImpeach : XUnionUI
{
    public enum IMPEACH_STATA
    {
        Idle,
        ImpeachPublished,
        VoteEnd,
    }

    protected override bool IsForMembers => true;

    private XUIEventCallback Reload => new(this, _ => ReqUpdateUI());

    public static void ShowUI() =>
        Union.ImpeachActionView(new XUIEventCallback(Union, static view => UIMgr.instance.ShowUI("ImpeachUI", view)));

    /// <summary>Draws the number of votes for and against. The bar of the larger side is full.</summary>
    internal static void ShowTally(SceneObject parent, JsonTree vote, bool withWords)
    {
        var max = Math.Max(1, Math.Max(vote.GetInt("agreeNum"), vote.GetInt("disagreeNum")));
        DrawSide("VoteYesProgress", "vote_for", vote.GetInt("agreeNum"));
        DrawSide("VoteNoProgress", "vote_against", vote.GetInt("disagreeNum"));

        void DrawSide(string bar, string word, int votes)
        {
            parent.GetWidget<ProgressBar>(bar).Value = (float)votes / max;
            parent.SetText(bar, withWords ? NameValue(word, votes) : $"{votes}");
        }
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        UpdateUI(e.ps);
    }

    public void ReqUpdateUI() => Union.ImpeachActionView(new XUIEventCallback(this, UpdateUI));

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("DetailBtn", static () => ShowRules("assuce_leaderf_rule"));
        OnTap("HistoryBtn", UIImpeachRecords.ShowUI);
        OnTap("ImpeachBtn", () => ShowConfirm(Text("vote_accuse_leader"), () => Union.ImpeachActionPublish(Reload)));
        OnTap("VoteYes", () => Union.ImpeachActionVote(true, Reload));
        ReloadOnMemberChange(ReqUpdateUI);
        OnTap("VoteNo", () => Union.ImpeachActionVote(false, Reload));
    }

    private void UpdateUI(JsonTree view)
    {
        var left = view.GetInt("voteEndTime") - Now;
        var state = view.GetString("publishName") == "" ? IMPEACH_STATA.Idle : left > 0 ? IMPEACH_STATA.ImpeachPublished
            : IMPEACH_STATA.VoteEnd;
        var isRunning = state == IMPEACH_STATA.ImpeachPublished;
        var hasVoted = isRunning && view.GetInt("myVote") != 0;
        ShowLordOf(view, "leader", "LeaderArea");
        SetActive("ImpeachBtn", state == IMPEACH_STATA.Idle);
        SetActive("RuleTip", state != IMPEACH_STATA.VoteEnd && !hasVoted);
        SetActive("InitiatorArea", isRunning);
        SetActive("EndTimeArea", isRunning);
        SetActive("Votes", isRunning && !hasVoted);
        SetActive("Tally", hasVoted);
        if (!isRunning)
            return;
        ShowLordOf(view, "publish", "InitiatorArea");
        xWidget<XCountdown>("EndTime").StartCountdown(left, XCountdown.MODE.D_H_M_S, ReqUpdateUI);
        ShowTally(Object, view, withWords: true);
    }

    private void ShowLordOf(JsonTree view, string role, string areaName)
    {
        var area = xSubObject(areaName);
        var isOnline = view.GetInt(role + "IsOnline") == 1;
        DrawFace(area, "Icon", view.GetString(role + "Img"));
        area.OnTap("Icon", () => ShowLord(view.GetString(role + "UIDK")));
        area.SetText("Name", UnionTexts.Escaped(view, role + "Name"));
        area.SetText("NickName", UnionTexts.Escaped(view, role + "NickName"));
        area.SetText("CombatPower", LocalizationMgr.FormatNumber(view.GetInt(role + "Sword")));
        area.GetWidget<XAge>("LastLoginTime").SetTextSource(
            () => XUtil.GetOnlineDesc(isOnline, view.GetInt(role + "LastLogin"), true));
        area.SetActive("LastLoginTimeTitle", !isOnline);
    }
}
