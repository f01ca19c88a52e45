namespace Movra.Game;

// The wall's durability and the heroes who defend it.
public partial class ZubCityController
{
    private const string RepairTooEarly = "msg_code_4";
    private const string Durability = "wall_data.wall_info.hp";
    private const int OnFire = 2;

    // Time when the server last reported the wall's durability.
    private int m_wallReportTime;

    /// <summary>The city's wall with its traps; null until it is first requested.</summary>
    public JsonTree? Wall_data => Store.GetSubJsonTree("wall_data");

    /// <summary>Seconds until the fire at the wall ends; 0 or less without a fire.</summary>
    public int WallFireSecondsLeft => Wall_data?.GetSubJsonTree("wall_info") is { } wall
        && wall.GetInt("fire_type") == OnFire
        ? wall.GetInt("fire_end_time") - Now
        : 0;

    /// <summary>
    /// Current durability of the wall. While the wall burns, the loss since the server's last report is estimated.
    /// </summary>
    public int WallDurability
    {
        get
        {
            var loss = WallFireSecondsLeft > 0
                ? GetCurBuildingCfg(EnumBuildName.Door)?.GetInt("effect.cut_back") ?? 0 : 0;
            return Math.Max(0, Store.GetInt(Durability) - loss * (Now - m_wallReportTime));
        }
    }

    /// <summary>
    /// Returns the icon and the texts with which the watchtower shows a kind of march that approaches the city.
    /// </summary>
    /// <param name="typeInfo">Text key of the description.</param>
    /// <param name="typeName">Text key of the name.</param>
    public static void GetassaultTypeIcon(int type, out string iconName, out string typeInfo, out string typeName)
    {
        iconName = type switch
        {
            1 => "zhenchajiejin_icon",
            2 => "dijunlaixi_icon",
            3 => "canyujijie_icon",
            4 => "mengyouzengyuan_icon",
            5 => "mengyouyunshu_icon",
            6 => "mengyouzhuzha_icon",
            _ => "",
        };
        (typeInfo, typeName) = ("information_" + Text(type), "information_name_" + Text(type));
    }

    /// <summary>Requests and stores the state of the wall and its traps.</summary>
    public void WallView(UIEventCallback? cb) => Request("BuildingAction.wallView", new JsonTree(), reply =>
    {
        Store.UpdatePropertySet(new JsonTree { ["wall_data"] = reply.GetSubJsonTree("wall_data") });
        cb?.Invoke(reply);
    });

    /// <summary>Reloads the state of the wall and updates the screens that show it.</summary>
    public void UpdateWallData() => WallView(static _ =>
    {
        UIMgr.instance.OnEvent("UIMainUI", "UpdateQueueList");
        UIMgr.instance.OnEvent("TrapWorkShop1UI", "UpdateUI");
        UIMgr.instance.OnEvent("CityDefenseWallUI", "UpdateUI");
    });

    /// <summary>Tells the player, once, that the city has been moved or that the wall is burning.</summary>
    public void ShowWallNotices()
    {
        if (Wall_data is not { } wall)
            return;
        if (wall.GetInt("rand_city_tips") == 1)
        {
            wall.SetInt("rand_city_tips", 0);
            UIMessageBox.ShowInQueue("relocate_tips_1");
        }
        else if (wall.GetInt("fire_tips") == 1)
        {
            wall.SetInt("fire_tips", 0);
            Store.SetInt("wall_fire_tips", 1);
            UIMessageBox.ShowInQueue("castleWall_tips5");
            UIMgr.instance.eventService.SetEventListener("ui_close.MessageBox", this, _ =>
            {
                if (wall.GetInt("wall_info.fire_end_time") <= Now)
                    Store.SetInt("wall_fire_tips", 0);
            }, once: true);
        }
    }

    /// <summary>Restores some of the wall's durability.</summary>
    /// <param name="cb">Also called if it is too early for another repair.</param>
    public void WallRepqir(UIEventCallback? cb) =>
        Server.Request("BuildingAction.wallRepair", new JsonTree(), (_, _, status, reply) =>
        {
            if (status == "ok")
            {
                var changes = new JsonTree();
                foreach (var member in (ReadOnlySpan<string>)["hp", "max_hp", "repair_time"])
                    changes["wall_data.wall_info." + member] = reply.GetInt(member);
                Store.UpdatePropertySet(changes);
                UIMgr.instance.OnEvent("CityDefenseWallUI", "UpdateUI");
                cb?.Invoke(reply);
                return;
            }
            UIMgr.instance.ShowMessage(status);
            if (status != RepairTooEarly)
                return;
            UpdateWallData();
            cb?.Invoke(reply);
        }, isHandleError: true);

    /// <summary>Uses items that shorten the wait for the next repair.</summary>
    public void AccelWallRepair(string item_id, int count, string slotId, int type, UIEventCallback? cb) =>
        Object.GetZubItemController().UseSpeedItems(item_id, count, 2, slotId, "", reply =>
        {
            UpdateWallData();
            cb?.Invoke(reply);
        }, type);

    /// <summary>Sets the heroes who defend the wall. Does nothing for an empty team.</summary>
    public void SetWallDefHeros(int type, int form, JsonTree form_json, StdCallbackFunc? cb)
    {
        if (form_json.IsEmpty)
            return;
        Request("AttackAction.setFormation", JsonTree.Create("type", type, "form", form, "form_json", form_json),
            reply =>
        {
            var order = reply.GetSubJsonTree("formation.7.order") ?? JsonTree.Empty;
            var heroes = new JsonTree();
            foreach (var hero in order.GetKeys())
                heroes[Text(order.GetInt(hero))] = hero;
            Store.SetSubJsonTree("wall_data.formation", heroes);
            cb?.Invoke();
        });
    }

    private void TrackWallReports()
    {
        m_wallReportTime = Now;
        Store.SetPropertyChangeEventListener(Durability, this, _ => m_wallReportTime = Now);
    }

    /// <summary>Asks a test server to simulate a state of the wall.</summary>
    public void testWall(int win) => Request("BuildingAction.testWall", JsonTree.Create("win", win), _ =>
        Log.Info("城墙状态-------------------------->" + Text(win)));
}
