namespace Movra.Game;

// The wall's durability and the heroes who defend it.
public partial class ZubCityController
{
    private const string RepairedLately = "msg_code_4";
    private const string Durability = "wall_data.wall_info.hp";
    private const int OnFire = 2;

    // When the server last told how much of the wall stands.
    private int m_wallTold;

    /// <summary>The city's wall with its traps; null before it was first asked for.</summary>
    public JsonTree? Wall_data => Store.GetSubJsonTree("wall_data");

    /// <summary>For how many seconds the wall still burns; not above 0 without a fire.</summary>
    public int WallFireLeft => Wall_data?.GetSubJsonTree("wall_info") is { } wall && wall.GetInt("fire_type") == OnFire
        ? wall.GetInt("fire_end_time") - Now
        : 0;

    /// <summary>How much of the wall stands by now: a fire eats it between two answers of the server.</summary>
    public int WallDurability
    {
        get
        {
            var loss = WallFireLeft > 0 ? GetCurBuildingCfg(EnumBuildName.Door)?.GetInt("effect.cut_back") ?? 0 : 0;
            return Math.Max(0, Store.GetInt(Durability) - loss * (Now - m_wallTold));
        }
    }

    /// <summary>How the watch tower shows a kind of march that comes to the city.</summary>
    /// <param name="typeInfo">The key of its description.</param>
    /// <param name="typeName">The key of its name.</param>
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

    /// <summary>Asks for the state of the wall and its traps.</summary>
    public void WallView(UIEventCallback? cb) => Request("BuildingAction.wallView", new JsonTree(), reply =>
    {
        Store.UpdatePropertySet(new JsonTree { ["wall_data"] = reply.GetSubJsonTree("wall_data") });
        cb?.Invoke(reply);
    });

    /// <summary>Asks for the state of the wall and shows it wherever it is seen.</summary>
    public void UpdateWallData() => WallView(static _ =>
    {
        UIMgr.instance.OnEvent("UIMainUI", "UpdateQueueList");
        UIMgr.instance.OnEvent("TrapWorkShop1UI", "UpdateUI");
        UIMgr.instance.OnEvent("CityDefenseWallUI", "UpdateUI");
    });

    /// <summary>Tells who comes to the city, once, that it was moved or burns.</summary>
    public void TellOfWall()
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

    /// <summary>Repairs a part of the wall.</summary>
    /// <param name="cb">Also hears when it is too early for another repair.</param>
    public void WallRepqir(UIEventCallback? cb) =>
        Server.Request("BuildingAction.wallRepair", new JsonTree(), (_, _, error, reply) =>
        {
            if (error == "ok")
            {
                var changes = new JsonTree();
                foreach (var member in (ReadOnlySpan<string>)["hp", "max_hp", "repair_time"])
                    changes["wall_data.wall_info." + member] = reply.GetInt(member);
                Store.UpdatePropertySet(changes);
                UIMgr.instance.OnEvent("CityDefenseWallUI", "UpdateUI");
                cb?.Invoke(reply);
                return;
            }
            UIMgr.instance.ShowMessage(error);
            if (error != RepairedLately)
                return;
            UpdateWallData();
            cb?.Invoke(reply);
        }, isHandleError: true);

    /// <summary>Uses items that bring the next repair nearer.</summary>
    public void AccelWallRepair(string item_id, int count, string build_idu, int type, UIEventCallback? cb) =>
        Object.GetZubItemController().UseSpeedItems(item_id, count, 2, build_idu, "", reply =>
        {
            UpdateWallData();
            cb?.Invoke(reply);
        }, type);

    /// <summary>Sets the heroes who defend the wall; an empty team isn't sent.</summary>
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

    private void FollowWall()
    {
        m_wallTold = Now;
        Store.SetPropertyChangeEventListener(Durability, this, _ => m_wallTold = Now);
    }

    /// <summary>Has a test server try out a state of the wall.</summary>
    public void testWall(int win) => Request("BuildingAction.testWall", JsonTree.Create("win", win), _ =>
        Log.Info("城墙状态-------------------------->" + Text(win)));
}
