namespace Movra.Game;

/// <summary>
/// Shows the kingdoms of the selected zone and the player's lords there, and lets the player switch to another kingdom.
/// </summary>
public class UISelectServer : XUI
{
    private List<JsonTree> serverList = [];
    private List<JsonTree> userServerList = [];
    private List<int>? forbid;

    public UISelectServer() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    /// <summary>The object that is cloned for each zone's tab.</summary>
    public SceneObject? btn_server_info { get; set; }

    /// <summary>The zone whose kingdoms are shown.</summary>
    [NotInTemplate]
    public int curCross
    {
        get;
        set
        {
            field = value;
            UpdateUI();
        }
    }

    private UIToggleEx Tabs => xWidget<UIToggleEx>("Container_Btn");

    public static void Show() => GlobalManager.main_actor?.GetComponent<ServerListController>()?.GetServerListView(
        static info => UIMgr.instance.ShowUI("SelectServerUI", JsonTree.Create("info", info)));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var info = e.ps.GetSubJsonTree("info", JsonTree.Empty)!;
        serverList = info.GetSubJsonTreeList("server");
        userServerList = info.GetSubJsonTreeList("user_server");
        forbid = info.ContainsKey("forbid") ? info.GetIntList("forbid") : null;
        ShowZones();
        var player = GlobalManager.main_actor!.GetMainActorController();
        xWidget<XDate>("Server_time").StartDateTimeIncrease(
            TimeMgr.instance.GetServerLocalTime(),
            info_mat: Localization.NameValue(Localization.Get("server_time"), "{0}"),
            time_format: "yyyy-MM-dd HH:mm:ss");
        xLabel("uid").Text = "uid: " + player.uid;
        if (userServerList is [var current, ..]
            && serverList.Find(server => server.GetInt("back_id") == current.GetInt("back_id")) is { } currentServer)
            Tabs.SetTab(currentServer.GetString("cross_zone"));
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        FindWidget<XList>("ServerList")?.Clear();
        FindWidget<XList>("UserServerList")?.Clear();
    }

    protected override void OnStart()
    {
        base.OnStart();
        Tabs.SetListener(() =>
        {
            if (Tabs.currentTab is { } tab && int.TryParse(tab.Object.Name, CultureInfo.InvariantCulture, out var zone))
                curCross = zone;
        });
    }

    /// <summary>Enters a kingdom with the account that is signed in.</summary>
    internal static void EnterKingdom(string back_id) =>
        GlobalManager.instance.GotoState("UserPlatformLogin", JsonTree.Create("world", back_id, "switch_server", true));

    private void ShowZones()
    {
        foreach (var zone in serverList.Select(static server => server.GetInt("cross_zone")).Distinct().Order())
        {
            var name = zone.ToString(CultureInfo.InvariantCulture);
            if (Tabs.Object.FindSubObject(name) != null || btn_server_info == null)
                continue;
            var tab = btn_server_info.Clone(Tabs.Object);
            tab.Name = name;
            tab.SetActive(true);
            tab.GetComponentInChildren<Label>().SetTextKey("battlefield_title" + name);
        }
        Tabs.RefreshTab();
    }

    private void UpdateUI()
    {
        var zoneServers = serverList.FindAll(server => server.GetInt("cross_zone") == curCross);
        var currentName = userServerList is [var lord, ..] ? lord.GetString("front_id") : "";
        var serverWidgets = xWidget<XList>("ServerList");
        serverWidgets.Clear();
        foreach (var server in zoneServers)
            ShowServer(serverWidgets.AddElement(false)!, server, server.GetString("front_id") == currentName);
        var lordList = xWidget<XList>("UserServerList");
        lordList.Clear();
        foreach (var entry in userServerList)
            if (zoneServers.Exists(server => server.GetInt("back_id") == entry.GetInt("back_id")))
                ShowLord(lordList.AddElement(false)!, entry, ReferenceEquals(entry, userServerList[0]));
    }

    private void ShowServer(Widget element, JsonTree server, bool isCurrent)
    {
        var (name, id) = (server.GetString("front_id"), server.GetInt("back_id"));
        var isForbidden = forbid?.Contains(id) == true;
        element.Object.FindSubObjectRecursive("Tag")?.SetActive(false);
        element.SetGrey(isForbidden);
        element.Object.GetWidget<Label>("Info").Text = isForbidden ? name + Localization.Get("Maincity_315") : name;
        ShowMarkers(element, isCurrent, !isForbidden);
        if (isForbidden || isCurrent)
            return;
        element.Object.SetListener(() =>
        {
            if (userServerList.Exists(lord => lord.GetInt("back_id") == id))
                SwitchTo(id);
            else
                UIMgr.instance.ShowOKCancelMessageBox(
                    string.Format(CultureInfo.InvariantCulture, Localization.Get("create_role_tips1"), name),
                    () => SwitchTo(id), null);
        });
    }

    private void ShowLord(Widget element, JsonTree lord, bool isCurrent)
    {
        var (homeKingdom, currentKingdom, id) = (lord.GetInt("bornKid"), lord.GetInt("curKid"), lord.GetInt("back_id"));
        var levelText = (homeKingdom == currentKingdom ? "" : $" #{currentKingdom}")
            + Localization.Get("word_rankOfLord2") + lord.GetString("lv");
        element.Object.GetWidget<Label>("Info").Text =
            string.Format(CultureInfo.InvariantCulture, Localization.Get("serverlist_select_tips8"),
                lord.GetString("front_id"), levelText);
        ShowMarkers(element, isCurrent, isOpen: true);
        if (isCurrent && element.Object.GetComponent<Button>() is { } button)
            button.SetState(ButtonState.Disabled);
        else
            element.Object.SetListener(() => SwitchTo(id));
    }

    private static void ShowMarkers(Widget element, bool isCurrent, bool isOpen)
    {
        element.Object.FindSubObject("here")?.SetActive(isCurrent);
        element.Object.FindSubObject("way")?.SetActive(isOpen && !isCurrent);
    }

    private void SwitchTo(int back_id)
    {
        var server = serverList.Find(server => server.GetInt("back_id") == back_id);
        if (server?.GetInt("open") == 2 && !GlobalManager.main_actor!.GetPropController().isAdmin())
        {
            UIMgr.instance.ShowMessage("msg_ban_testServ");
            return;
        }
        CloseUI();
        EnterKingdom(back_id.ToString(CultureInfo.InvariantCulture));
    }
}
