namespace Movra.Game;

/// <summary>Shows the rewards for inviting friends, and the link for inviting them.</summary>
public class UIInviteMain : XUI
{
    private const int PixelsPerModule = 10;

    private static readonly (string Tab, string Panel, string Title)[] s_pages =
    [
        ("InviteBtn", "InviteRewardPanel", "word_QQFRIEND_MB"),
        ("RechargeRewardBtn", "RechargeRewardPanel", "word_feedback"),
        ("InviteRuleBtn", "InviteRulePanel", "way_invitation"),
    ];

    private UIToggleEx m_tabs = null!;

    /// <summary>The link in the QR code that is shown.</summary>
    private string m_qrCodeLink = "";

    public UIInviteMain() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    private static PropController Store => GlobalManager.main_actor!.GetPropController();

    private static string Link => Store.GetString("fbInviteView.invite_link");

    public static void Show() => UIMgr.instance.ShowUI("InviteMainUI");

    /// <summary>
    /// Returns the rewards for the number of invited friends (type "1") or for their castles' levels ("2").
    /// </summary>
    public static JsonTree GetConfig(string type) =>
        ConfigManager.GetConfig("payment_friend_invite", type) ?? JsonTree.Empty;

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_tabs.SetTab(s_pages[GlobalManager.random.Next(2)].Tab);
        GlobalManager.main_actor!.Need<InviteController>().GetInviteView(null);
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_tabs = xWidget<UIToggleEx>("Tabs").SetListener(UpdateUI);
        Store.SetPropertyChangeEventListener("fbInviteView", this, _ => UpdateUI());
        xButton("ShareBtn").SetListener(static () => MessengerMgr.instance.SystemShareText(
            Localization.Get("mobile_share_1"), Format("send_invitation_01",
                Store.GetString("lord.nickName") is { Length: > 0 } nick ? nick : Store.GetString("lord.name"), Link)));
        xButton("Messenger").SetListener(static () =>
            MessengerMgr.instance.ShareLinkToMessenger(Link, Localization.Get("mobile_share_1")));
    }

    private static string Format(string key, params object[] values) =>
        string.Format(CultureInfo.InvariantCulture, Localization.Get(key), values);

    private void UpdateUI()
    {
        foreach (var (tab, panel, title) in s_pages)
        {
            xSubObject(panel).SetActive(tab == m_tabs.currentTab?.Name);
            if (tab == m_tabs.currentTab?.Name)
                xLabel("PanelTitle").SetTextKey(title);
        }
        ShowMilestones();
        ShowRebate();
        xLabel("Link").Text = Markup.Escape(Link);
        if (Link != m_qrCodeLink)
            xWidget<Picture>("QrCode").Texture = XUtil.CreateQrCodeTexture(QrCode.Create(m_qrCodeLink = Link),
                PixelsPerModule);
    }

    private void Fill(string listName, JsonTree rows, Action<SceneObject, string, JsonTree> fillCell)
    {
        var cells = xWidget<XList>(listName);
        cells.Resize(rows.Count);
        foreach (var (i, key) in rows.GetKeys().Index())
            fillCell(cells[i].Object, key, rows.GetSubJsonTree(key)!);
    }

    private void ShowMilestones()
    {
        var bar = xWidget<ProgressBar>("ProcessBar");
        var milestones = GetConfig("1");
        var max = 0;
        Fill("DiamondIcon", milestones, (cell, key, row) =>
        {
            cell.Need<Widget>().Width = xWidget<Widget>("ProcessBar").Width / milestones.Count;
            cell.GetWidget<Label>("diamondNum").Text = $"X{row.GetInt("reward.0.D"):N0}";
            cell.GetWidget<Label>("Num").Text = $"{max = row.GetInt("num")}";
            cell.GetWidget<Sprite>("icon").SetGrey(Store.GetInt("fbInviteView.invite_num_state." + key) == 0);
        });
        bar.Value = max == 0 ? 0 : (float)Store.GetInt("fbInviteView.invite_num") / max;
        Fill("LevelRewardPanel", GetConfig("2"), static (cell, key, row) =>
        {
            cell.GetWidget<Label>("Desc").Text = Format("freind_improve_castle", row.GetInt("num"),
                row.GetInt("condition"));
            cell.GetWidget<Label>(
                "Condition").Text = $"{Store.GetInt("fbInviteView.friend_lv_state." + key)}/{row.GetInt("num")}";
            var items = new JsonTree();
            foreach (var (_, item) in row.GetSubJsonTree("reward", JsonTree.Empty))
                items.Merge((JsonTree)item!);
            cell.GetWidget<XList>("RewardItems").ShowItems(items);
        });
    }

    private void ShowRebate()
    {
        var rules = ConfigManager.GetConfig("payment_friend_invite_general") ?? JsonTree.Empty;
        xLabel("DiamondRewardPercent").Text = $"{rules.GetFloat("feedback_rate") * 100:0}%";
        xLabel("Rule").Text = Format("desc_friend_charge", $"{rules.GetFloat("friend_rebate"):0.00}");
        Fill("InviteFriendList", Store.GetSubJsonTree("fbInviteView.friend_arr") ?? JsonTree.Empty,
            static (cell, _, friend) =>
            {
                cell.GetWidget<Label>("Name").Text = Markup.Escape(friend.GetString("name"));
                cell.GetWidget<Label>("CastleLevel").Text = Markup.Escape(friend.GetString("clv"));
                cell.GetWidget<Label>(
                    "InviteTime").Text = $"{TimeMgr.instance.UnixTimeStampToDateTime(friend.GetInt("t")):dd/MM/yyyy}";
            });
    }
}
