namespace Movra.Game;

/// <summary>Loads and saves mails, and counts unread mails, alliance matters and marriage proposals.</summary>
public partial class ZubEmailController : XActorBehaviour
{
    private static readonly Dictionary<string, int> s_unionKindsByName =
        new() { ["help"] = 6, ["gift"] = 7, ["join"] = 8,
        ["message"] = 9 };

    private const int MaxCount = 99_999;
    private const string MailCountChanged = "update_mail_num";

    // The numbers of unread items by kind: mails, alliance matters and marriage proposals.
    private readonly Dictionary<int, int> m_unreadCounts = [];

    /// <summary>The number of unread mails, shown on the mailbox's menu button.</summary>
    public int mailRedNum => MailTab.All.Sum(tab => GetMailRedNumByType(tab.RedType));

    public int unionMailRedNum => m_unreadCounts.Keys.Where(IsOfUnion).Sum(GetMailRedNumByType);

    /// <summary>
    /// Returns the number of unread items of a kind, limited so that the numbers can be added up without an overflow.
    /// </summary>
    public int GetMailRedNumByType(int type) => Math.Clamp(m_unreadCounts.GetValueOrDefault(type), 0, MaxCount);

    /// <summary>
    /// Updates the numbers of matters that wait for the player in his alliance, such as requests for help.
    /// </summary>
    public void SetTipNumDic(JsonTree tipNum)
    {
        foreach (var (name, kind) in s_unionKindsByName)
            m_unreadCounts[kind] = kind != UnionRedPoint.Join || Object.GetUnionController().IsR4R5
                ? tipNum.GetInt(name) : 0;
        Object.FireEvent("update_union_mail_num", JsonTree.Empty);
    }

    public void UpdateUnionRed(JsonTree tipNum) => SetTipNumDic(tipNum);

    public void ClearRedByType(int type)
    {
        if (FindEventName(type) is { } name && m_unreadCounts.Remove(type))
            Object.FireEvent(name, JsonTree.Empty);
    }

    public void ReadMail(int type, string mailId, UIEventCallback? cb) => GlobalManager.requestMgr.Request(
        "MailAction.readMail", JsonTree.Create("type", type, "mail", mailId), (_, _, _, reply) => cb?.Invoke(reply));

    public void DoCollectEmail(int type, string mailId, UIEventCallback? cb) => GlobalManager.requestMgr.Request(
        "MailAction.doCollect", JsonTree.Create("type", type, "mail", mailId), (_, _, _, reply) => cb?.Invoke(reply));

    protected override void OnStart()
    {
        base.OnStart();
        Object.GetComponent<ZubMsgDispatch>()?.RegisterHandler(ZubMsgNo.ACK_SYS_NOTICE_RED_TIP, this,
            UpdateUnreadCounts);
        if (Object.GetPropController().GetSubJsonTree("group.tipNum") is { } tipNum)
            SetTipNumDic(tipNum);
    }

    private void UpdateUnreadCounts(XEvent e)
    {
        var events = new HashSet<string>();
        var hasNewMail = false;
        foreach (var tip in e.ps.GetSubJsonTreeList("redTip"))
        {
            var (type, count) = (tip.GetInt("k"), tip.GetInt("v"));
            if (count != GetMailRedNumByType(type) && FindEventName(type) is { } name)
            {
                events.Add(name);
                hasNewMail |= name == MailCountChanged && count > GetMailRedNumByType(type);
            }
            m_unreadCounts[type] = count;
        }
        if (hasNewMail)
            UIMgr.instance.PlaySound("sound/new_mail", OtherManager.Voice_Sound);
        foreach (var name in events)
            Object.FireEvent(name, JsonTree.Empty);
    }

    private static string? FindEventName(int type) =>
        IsOfUnion(type)
            ? "update_union_mail_num"
            : type == LoverController.ProposalMailType ? LoverController.ProposalsChanged
            : MailTab.All.Any(tab => tab.RedType == type) ? MailCountChanged : null;

    private static bool IsOfUnion(int type) => s_unionKindsByName.ContainsValue(type);
}
