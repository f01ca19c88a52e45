namespace Movra.Game;

/// <summary>The mails of the server.</summary>
public partial class ZubEmailController : XActorBehaviour
{
    private static readonly Dictionary<string, int> s_unionTips = new() { ["help"] = 6, ["gift"] = 7, ["join"] = 8,
        ["message"] = 9 };

    private const int MaxCount = 99_999;
    private const string Mails = "update_mail_num";

    // Unread mails by kind.
    private readonly Dictionary<int, int> m_tipNum = [];

    /// <summary>What the mail entrance counts.</summary>
    public int mailRedNum => MailTab.All.Sum(tab => GetMailRedNumByType(tab.RedType));

    public int unionMailRedNum => m_tipNum.Keys.Where(IsOfUnion).Sum(GetMailRedNumByType);

    /// <summary>Within what can be added up, whatever the server counts.</summary>
    public int GetMailRedNumByType(int type) => Math.Clamp(m_tipNum.GetValueOrDefault(type), 0, MaxCount);

    /// <summary>Takes over what waits for the player in his alliance.</summary>
    public void SetTipNumDic(JsonTree tipNum)
    {
        foreach (var (name, kind) in s_unionTips)
            m_tipNum[kind] = kind != UnionRedPoint.Join || Object.GetUnionController().IsR4R5 ? tipNum.GetInt(name) : 0;
        Object.FireEvent("update_union_mail_num", JsonTree.Empty);
    }

    public void UpdateUnionRed(JsonTree tipNum) => SetTipNumDic(tipNum);

    public void ClearRedByType(int type)
    {
        if (EventOf(type) is { } name && m_tipNum.Remove(type))
            Object.FireEvent(name, JsonTree.Empty);
    }

    public void ReadMail(int type, string mailId, UIEventCallback? cb) => GlobalManager.requestMgr.Request(
        "MailAction.readMail", JsonTree.Create("type", type, "mail", mailId), (_, _, _, reply) => cb?.Invoke(reply));

    public void DoCollectEmail(int type, string mailId, UIEventCallback? cb) => GlobalManager.requestMgr.Request(
        "MailAction.doCollect", JsonTree.Create("type", type, "mail", mailId), (_, _, _, reply) => cb?.Invoke(reply));

    protected override void OnStart()
    {
        base.OnStart();
        Object.GetComponent<ZubMsgDispatch>()?.RegisterHandler(ZubMsgNo.ACK_SYS_NOTICE_RED_TIP, this, OnRedView);
        if (Object.GetPropController().GetSubJsonTree("group.tipNum") is { } tipNum)
            SetTipNumDic(tipNum);
    }

    private void OnRedView(XEvent e)
    {
        var events = new HashSet<string>();
        var hasMail = false;
        foreach (var tip in e.ps.GetSubJsonTreeList("redTip"))
        {
            var (type, count) = (tip.GetInt("k"), tip.GetInt("v"));
            if (count != GetMailRedNumByType(type) && EventOf(type) is { } name)
            {
                events.Add(name);
                hasMail |= name == Mails && count > GetMailRedNumByType(type);
            }
            m_tipNum[type] = count;
        }
        if (hasMail)
            UIMgr.instance.PlaySound("sound/new_mail", OtherManager.Voice_Sound);
        foreach (var name in events)
            Object.FireEvent(name, JsonTree.Empty);
    }

    private static string? EventOf(int type) =>
        IsOfUnion(type)
            ? "update_union_mail_num"
            : type == LoverController.ProposalsTip ? LoverController.ProposalsChanged
            : MailTab.All.Any(tab => tab.RedType == type) ? Mails : null;

    private static bool IsOfUnion(int type) => s_unionTips.ContainsValue(type);
}
