/*
 * Shows how far a vote on impeaching the leader has come and offers only the actions that fit.
 * ShowUI opens the screen with the reply of Union.ImpeachActionView, and ReqUpdateUI sends the
 * same request to refresh it; both end in UpdateUI, which derives the state and switches the areas
 * on or off. Publishing, voting, a member change and the end of the countdown lead back to
 * ReqUpdateUI.
 */
namespace Movra.Game;

/// <summary>Lets the player start a vote on impeaching the leader, and vote.</summary>
public class UIImpeach : XUnionUI
{
    public enum IMPEACH_STATA
    {
        Idle,
        ImpeachPublished,
        VoteEnd,
    }

    protected override bool IsForMembers => true;

    /// <summary>
    /// Ignores the reply to publishing or voting and requests the whole view instead, since
    /// UpdateUI needs the fields of that view.
    /// </summary>
    private XUIEventCallback ReloadCallback => new(this, _ => ReqUpdateUI());

    public static void ShowUI() =>
        Union.ImpeachActionView(new XUIEventCallback(Union, static view => UIMgr.instance.ShowUI("ImpeachUI", view)));

    /// <summary>Draws the number of votes for and against. The bar of the larger side is full.</summary>
    internal static void ShowTally(SceneObject parent, JsonTree vote, bool withWords)
    {
        // The minimum of 1 prevents a division of zero by zero before the first vote; both bars
        // are then empty. With 6 votes for and 3 against, max is 6 and the bars get 1 and 0.5.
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
        OnTap("ImpeachBtn", () =>
            ShowConfirm(Text("vote_accuse_leader"), () => Union.ImpeachActionPublish(ReloadCallback)));
        OnTap("VoteYes", () => Union.ImpeachActionVote(true, ReloadCallback));
        ReloadOnMemberChange(ReqUpdateUI);
        OnTap("VoteNo", () => Union.ImpeachActionVote(false, ReloadCallback));
    }

    private void UpdateUI(JsonTree reply)
    {
        var secondsLeft = reply.GetInt("voteEndTime") - Now;
        // An empty publishName means Idle, whatever the end time says. Otherwise the time decides:
        // 30 seconds left gives ImpeachPublished, 0 or less gives VoteEnd.
        var state = reply.GetString("publishName") == "" ? IMPEACH_STATA.Idle : secondsLeft > 0
            ? IMPEACH_STATA.ImpeachPublished
            : IMPEACH_STATA.VoteEnd;
        var isRunning = state == IMPEACH_STATA.ImpeachPublished;
        // Tied to isRunning so that Votes and Tally are both hidden when no vote is running.
        // During a vote exactly one of them is visible.
        var hasVoted = isRunning && reply.GetInt("myVote") != 0;
        ShowLordOf(reply, "leader", "LeaderArea");
        SetActive("ImpeachBtn", state == IMPEACH_STATA.Idle && Union.IsShowImpeachBtn());
        SetActive("RuleTip", state != IMPEACH_STATA.VoteEnd && !hasVoted);
        SetActive("InitiatorArea", isRunning);
        SetActive("EndTimeArea", isRunning);
        SetActive("Votes", isRunning && !hasVoted);
        SetActive("Tally", hasVoted);
        // The initiator, countdown and tally lie in areas hidden above, so they are left undrawn.
        // Below this point secondsLeft is greater than 0.
        if (!isRunning)
            return;
        ShowLordOf(reply, "publish", "InitiatorArea");
        xWidget<XCountdown>("EndTime").StartCountdown(secondsLeft, XCountdown.MODE.D_H_M_S, ReqUpdateUI);
        ShowTally(Object, reply, withWords: true);
    }

    /// <summary>
    /// The role is the prefix of the keys to read: "leader" reads leaderImg and leaderName,
    /// "publish" reads publishImg and publishName.
    /// </summary>
    private void ShowLordOf(JsonTree reply, string role, string areaName)
    {
        var area = xSubObject(areaName);
        var isOnline = reply.GetInt(role + "IsOnline") == 1;
        DrawPortrait(area, "Icon", reply.GetString(role + "Img"));
        area.OnTap("Icon", () => ShowLord(reply.GetString(role + "UIDK")));
        area.SetText("Name", UnionTexts.Escaped(reply, role + "Name"));
        area.SetText("NickName", UnionTexts.Escaped(reply, role + "NickName"));
        area.SetText("CombatPower", LocalizationMgr.FormatNumber(reply.GetInt(role + "Sword")));
        area.GetWidget<XAge>("LastLoginTime").SetTextSource(
            () => XUtil.GetOnlineDesc(isOnline, reply.GetInt(role + "LastLogin"), true));
        area.SetActive("LastLoginTimeTitle", !isOnline);
    }
}
