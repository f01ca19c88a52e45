namespace Movra.Game;

/// <summary>Lists the members of an alliance by rank. The mode decides what the button in each row does.</summary>
[RequiresChild("toggle")]
public partial class UIStrongestUnionMember : XUnionUI
{
    public const string Screen = "StrongestUnionMemberUI";

    private static readonly (string Name, int Rank)[] s_groups =
    [
        ("UnionLeader", UnionRank.Leader), ("DeputyUnionLeader", UnionRank.R4), ("ManageMember", UnionRank.R3),
        ("EliteMember", UnionRank.R2), ("Member", UnionRank.R1),
    ];

    private string type = "";
    private string gid = "";
    private int titleToGrant;
    private UIEventCallback? cb;
    private List<JsonTree> _MemberData = [];

    private bool IsPlayersAlliance => gid == Union.gid;

    /// <param name="titleToGrant">The kingdom title to grant, if the list is opened for that.</param>
    /// <param name="cb">Called with the reply after the title has been granted.</param>
    public static void Show(string type, string gid, int titleToGrant = -1, UIEventCallback? cb = null) =>
        Open(Screen, "type", type, "gid", gid, "index", titleToGrant, "cb", cb);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        type = e.ps.GetString("type");
        gid = e.ps.GetString("gid");
        titleToGrant = e.ps.GetInt("index");
        cb = e.ps.GetUIEventCallback("cb");
        xLabel("title").SetTextKey(Mode.Title);
        UpdateMemberInfo([]);
        foreach (var (name, rank) in s_groups)
            SwitchMemberShow(name, rank >= UnionRank.R4);
        xWidget<ScrollView>("scroll").ResetPosition();
        UpdateRequest(null);
        Poll(Fetch);
    }

    /// <param name="tree">The new member list of the player's alliance. If it is null, the list is requested.</param>
    [Callable]
    public void UpdateRequest(JsonTree? tree)
    {
        if (IsPlayersAlliance && tree?.ContainsKey("member") == true)
        {
            UpdateMemberInfo(tree.GetSubJsonTreeList("member"));
            return;
        }
        // Sends only one request if several members change at once, for example in a merger.
        NextFrameOnce(nameof(UpdateRequest), _ => Fetch());
    }

    /// <summary>
    /// Sorts members by power. Those who are online come first, and expelled members whose seats are reserved come last.
    /// </summary>
    internal static List<JsonTree> Sort(List<JsonTree> members) =>
    [
        .. members.OrderBy(static member => member.GetInt("remain_position"))
            .ThenByDescending(static member => member.GetInt("online"))
            .ThenByDescending(static member => member.GetInt64("sword")),
    ];

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var (name, _) in s_groups)
            OnTap(name + "/header", () => SwitchMemberShow(name, !xSubObject(name + "/List").ActiveSelf));
        OnTap("AllEditBtn", () => UIStrongestUnionMemberFire.Show(_MemberData));
        OnTap("DetailBtn", UICheckUnionTitles.Show);
        Listen("OnRemoveGroup", CloseUI);
        RedrawOn(() => UpdateRequest(null), "lord.sword");
        RedrawOn(CloseIfNotAllowed, "lord.titleId");
        Listen(ZubUnionController.UnionChanged, CloseIfNotAllowed);
    }

    private void Fetch()
    {
        var requestedGid = gid;
        Union.GetUnionMemberPostInfo(requestedGid, reply =>
        {
            if (requestedGid == gid)
                UpdateMemberInfo(reply.GetSubJsonTreeList("member"));
        });
    }

    private void SwitchMemberShow(string name, bool isOpen)
    {
        SetActive(name + "/List", isOpen);
        xSubObject(name).SetSprite("JumpIcon", isOpen ? "down" : "right");
    }

    private void UpdateMemberInfo(List<JsonTree> members)
    {
        _MemberData = Sort(members);
        SetActive("bottom", IsPlayersAlliance && Union.IsR4R5);
        foreach (var (name, rank) in s_groups)
        {
            var group = xSubObject(name);
            var ranked = _MemberData.FindAll(member => member.GetInt("status") == rank);
            // Shows no count before the list has been loaded. A loaded list is never empty.
            group.SetText("count", members.Count > 0 ? ranked.Count : "");
            group.Need("List").Need<XList>().Refill(ranked, UpdateList);
        }
    }

    private void UpdateList(SceneObject row, JsonTree member)
    {
        var (uid, title) = (member.GetString("uid"), member.GetInt("group_title_id"));
        row.Name = uid;
        DrawPortrait(row, "headIcon", member.GetString("head"), member.GetInt("p_head") == 1 ? uid : null);
        row.GetWidget<Picture>("headIcon").Grey = member.GetInt("remain_position") == 1;
        row.OnTap("headIcon", () => ShowLord(uid));
        row.SetText("playerName", UnionTexts.Escaped(member, "name"));
        row.SetText("playerNick", UnionTexts.Escaped(member, "nickname"));
        row.SetText("powerNum", UnionTexts.FormatAmount(member, "sword"));
        row.SetText("killNum", UnionTexts.FormatAmount(member, "kill_num"));
        row.SetActive("icon_titlebg", title != 0);
        if (title != 0)
            row.SetSprite("icon_title", $"union_title_{title}");
        var presence = GetPresenceText(member);
        row.GetWidget<XAge>("Status")
            .SetTextSource(() => presence ?? UnionTexts.FormatAge(member.GetInt("last_login_time")));
        var (_, caption, act) = Mode;
        row.SetActive("ManagerBtn",
            act is not null && uid != Lord.uidk && (type != KingdomTitle || member.GetInt("titleId") == 0)
            && (type is Manage or WriteMail or KingdomTitle || member.GetInt("remain_position") == 0));
        row.GetWidget<Button>("ManagerBtn").SetTextKey(caption);
        row.OnTap("ManagerBtn", () => act?.Invoke(member));
    }

    /// <summary>
    /// Returns the text about the member's presence: empty if the player isn't allowed to see it, or null if the time
    /// since the member's last login is to be shown instead.
    /// </summary>
    private string? GetPresenceText(JsonTree member) =>
        member.GetInt("remain_position") == 1 ? Text("quit_temporarily") + "\n" + Text("garde_post_02")
        : !IsPlayersAlliance || Union.status < UnionRank.R3 ? ""
        : member.GetInt("online") == 1 ? $"[6CD14F]{Text("word_onLine")}[-]"
        : Union.status == UnionRank.R3 ? ""
        : member.GetInt("last_login_time") == 0 ? Text("word_offLine") : null;
}
