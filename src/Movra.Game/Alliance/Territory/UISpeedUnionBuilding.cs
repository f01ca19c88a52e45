namespace Movra.Game;

/// <summary>
/// Items that shorten the construction of an alliance's building, or the fire of one that the alliance has taken.
/// </summary>
public class UISpeedUnionBuilding : WorldScreen
{
    private const int BuildingItems = 431, BurningItems = 432, DefaultLimit = 600;

    // Until which second an item's button rests.
    private readonly Dictionary<string, int> buttonCoolDown = [];
    private SiteRecord mapDetail;
    private FlagState status;
    private int eTime;

    private MAP_TP m_tp => (MAP_TP)Args.GetInt("tp");

    private (int K, int X, int Y) Where => (Args.GetSubJsonTree("mapGridInfo") ?? JsonTree.Empty).Place();

    private bool Burns => status == FlagState.FLAG_STATE_FIRE;

    /// <param name="mapGridInfo">The record of its cell.</param>
    public static void Show(MAP_TP tp, JsonTree mapGridInfo, JsonTree mapGridDetailInfo) =>
        Open("SpeedUnionBuildingUI", "tp", (int)tp, "mapGridInfo", mapGridInfo, "mapGridDetailInfo", mapGridDetailInfo);

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(UpdateUI, BagPath);
        xSubObject("label_target").SetListener(Leave);
        Hear(ZubMsgNo.ACK_MAP_GRID_DETAIL, reply => mapDetail = SiteRecord.OfDetail(reply, m_tp));
        Hear(ZubMsgNo.ACK_GROUP_BUILD_QUICK_INFO, news => mapDetail.Amend(news));
        Hear(ZubMsgNo.ACK_GROUP_BUILD_BURN_QUICK_INFO, news => mapDetail.Amend(news));

        void Hear(short message, Action<JsonTree> take) =>
            Player.Need<ZubMsgDispatch>().RegisterHandler(message, this, e =>
            {
                if (e.ps.Place() != Where)
                    return;
                take(e.ps);
                UpdateUI();
            });
    }

    protected override void Draw()
    {
        mapDetail = SiteRecord.OfDetail(Args.GetSubJsonTree("mapGridDetailInfo") ?? JsonTree.Empty, m_tp);
        status = mapDetail.Status;
        m_waitInterval = 0.5f;
        buttonCoolDown.Clear();
        SetText("title", Text(Burns ? "acc_burn" : "Rampart_58"));
        SetText("MarchLbl", Text(Burns ? "site_burning" : "Maincity_62"));
        SetText("label_target", ZubUnionController.GetUnionBuildingName(mapDetail.BuildId));
        SetSprite("TargetIcon", ZubUnionController.GetUnionBuildingCfgById(mapDetail.BuildId)?.GetString("icon")
            ?? "null");
        SetSprite("Foreground", mapDetail.BarSprite);
        UpdateUI();
        StartSmartUpdate();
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

    private void Leave()
    {
        CloseUI();
        UIMgr.instance.CloseUI(UIUnionBuildingOperation.Screen);
    }

    private void UpdateUI()
    {
        var (hp, max, speed) = (mapDetail.Hp, mapDetail.MaxHp, mapDetail.BurnSpeed);
        var seconds = !Burns ? mapDetail.SecondsLeft : speed > 0 ? (hp + speed - 1) / speed : 0;
        if (seconds < 1 || mapDetail.Status != status)
        {
            NextFrame(_ => Leave());
            return;
        }
        eTime = Now + seconds;
        xSubObject("UpInfo").RunTimer(seconds,
            Burns ? max / speed : (int)((long)seconds * max / Math.Max(1, max - hp)), CloseUI);
        var items = City.GetItemListByType(Burns ? BurningItems : BuildingItems);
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
            if (!Check(eTime - Now >= Rules.GetInt(Burns ? "burn_time_limi" : "build_time_limit", DefaultLimit),
                "msg_ban_acc"))
                return;
            if (Items.GetItemCount(id) > 0)
                Use(id);
            else
                Spend(price, ZubShopController.EUseDiamondTipFlag.UNION_BUILDING_QUICK, () => Use(id));
        });
    }

    private void Use(string id)
    {
        buttonCoolDown[id] = Now + 1;
        SmartUpdate();
        if (Burns)
            World.ReqGroupBuildBurnQuick(Where.K, Where.X, Where.Y, id);
        else
            World.ReqGroupBuildQuick(Where.K, Where.X, Where.Y, id);
    }
}
