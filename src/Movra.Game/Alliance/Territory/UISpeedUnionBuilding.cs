namespace Movra.Game;

/// <summary>
/// Offers items that speed up the construction of an alliance building, or the fire in a captured one.
/// </summary>
public class UISpeedUnionBuilding : WorldScreen
{
    private const int BuildingItems = 431, BurningItems = 432, DefaultMinSeconds = 600;

    // The time until which each item's button is disabled, by item id.
    private readonly Dictionary<string, int> buttonCoolDown = [];
    private SiteRecord mapDetail;
    private FlagState status;
    private int eTime;

    private MAP_TP m_tp => (MAP_TP)Args.GetInt("tp");

    private (int K, int X, int Y) Location => (Args.GetSubJsonTree("mapGridInfo") ?? JsonTree.Empty).GetPosition();

    private bool IsBurning => status == FlagState.FLAG_STATE_FIRE;

    /// <param name="mapGridInfo">The record of the building's map cell.</param>
    public static void Show(MAP_TP tp, JsonTree mapGridInfo, JsonTree mapGridDetailInfo) =>
        Open("SpeedUnionBuildingUI", "tp", (int)tp, "mapGridInfo", mapGridInfo, "mapGridDetailInfo", mapGridDetailInfo);

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(UpdateUI, BagPath);
        xSubObject("label_target").SetListener(CloseWithPanel);
        Handle(ZubMsgNo.ACK_MAP_GRID_DETAIL, reply => mapDetail = SiteRecord.FromCellDetails(reply, m_tp));
        Handle(ZubMsgNo.ACK_GROUP_BUILD_QUICK_INFO, changes => mapDetail.ApplyChanges(changes));
        Handle(ZubMsgNo.ACK_GROUP_BUILD_BURN_QUICK_INFO, changes => mapDetail.ApplyChanges(changes));

        void Handle(short message, Action<JsonTree> apply) =>
            Player.Need<ZubMsgDispatch>().RegisterHandler(message, this, e =>
            {
                if (e.ps.GetPosition() != Location)
                    return;
                apply(e.ps);
                UpdateUI();
            });
    }

    protected override void Draw()
    {
        mapDetail = SiteRecord.FromCellDetails(Args.GetSubJsonTree("mapGridDetailInfo") ?? JsonTree.Empty, m_tp);
        status = mapDetail.Status;
        m_waitInterval = 0.5f;
        buttonCoolDown.Clear();
        SetText("title", Text(IsBurning ? "acc_burn" : "Rampart_58"));
        SetText("MarchLbl", Text(IsBurning ? "site_burning" : "Maincity_62"));
        SetText("label_target", ZubUnionController.GetUnionBuildingName(mapDetail.BuildId));
        SetSprite("TargetIcon", ZubUnionController.GetUnionBuildingCfgById(mapDetail.BuildId)?.GetString("icon")
            ?? "null");
        SetSprite("Foreground", mapDetail.BarSprite);
        UpdateUI();
        StartSmartUpdate();
        // The details come from the building's panel, which may have loaded them minutes ago.
        World.ReqGetMapGridDetail(Location.K, Location.X, Location.Y, this, m_tp, null);
    }

    protected override void SmartUpdate()
    {
        foreach (var row in List("list"))
        {
            var id = row.Object.Name;
            row.GetWidget<Button>("BuyBtn").SetEnabled(
                buttonCoolDown.GetValueOrDefault(id) < Now
                    && !Player.Need<ZubSocketController>().IsOrderPending(id)
                    && (Items.GetItemCount(id) > 0 || City.ItemIdGetItemSell(id) > 0));
        }
    }

    private void CloseWithPanel()
    {
        CloseUI();
        UIMgr.instance.CloseUI(UIUnionBuildingOperation.Screen);
    }

    private void UpdateUI()
    {
        var (hp, maxHp, speed) = (mapDetail.Hp, mapDetail.MaxHp, mapDetail.BurnSpeed);
        var seconds = !IsBurning ? mapDetail.SecondsLeft : speed > 0 ? (hp + speed - 1) / speed : 0;
        if (seconds < 1 || mapDetail.Status != status)
        {
            NextFrame(_ => CloseWithPanel());
            return;
        }
        eTime = Now + seconds;
        xSubObject("UpInfo").StartTimer(seconds,
            IsBurning ? maxHp / speed : (int)((long)seconds * maxHp / Math.Max(1, maxHp - hp)), CloseUI);
        var items = City.GetItemListByType(IsBurning ? BurningItems : BuildingItems);
        List("list").Resize(items.Count);
        foreach (var (index, item) in items.Index())
            ShowItem(List("list")[index].Object, item);
        SmartUpdate();
    }

    private void ShowItem(SceneObject row, JsonTree item)
    {
        var id = item.GetString("id");
        var owned = Items.GetItemCount(id);
        var price = City.ItemIdGetItemSell(id);
        UISpeedMarch.ShowOffer(row, item, owned < 1 && price > 0, "teleport_function_16").SetListener(() =>
        {
            if (!Check(
                eTime - Now >= Rules.GetInt(IsBurning ? "burn_time_limi" : "build_time_limit", DefaultMinSeconds),
                "msg_ban_acc"))
                return;
            if (Items.GetItemCount(id) > 0)
                Use(id);
            else
                ConfirmPrice(price, ZubShopController.EUseDiamondTipFlag.UNION_BUILDING_QUICK, () => Use(id));
        });
    }

    private void Use(string id)
    {
        buttonCoolDown[id] = Now + 1;
        SmartUpdate();
        if (IsBurning)
            World.ReqGroupBuildBurnQuick(Location.K, Location.X, Location.Y, id);
        else
            World.ReqGroupBuildQuick(Location.K, Location.X, Location.Y, id);
    }
}
