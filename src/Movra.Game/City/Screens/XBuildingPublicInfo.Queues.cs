namespace Movra.Game;

// Rows about the builders: when none is free, one for each says what he is doing and what can be done about it.
public partial class XBuildingPublicInfo
{
    private const string Notice = "[36A756]";
    private const string HireItem = "BUILD_HIRE";
    private const string HireTarget = "btn_buyBuildHire";
    private const int HelpBuilding = 1;

    /// <summary>Adds a row for a builder who is busy elsewhere.</summary>
    /// <returns>The index of the last row.</returns>
    public int AddQueueCondition(XList list, string idu, StdCallbackFunc cb, int ind, JsonTree queue)
    {
        var (slot, end) = (queue.GetString("build_idu"), queue.GetInt("time"));
        if (end - Now < 1 || slot == idu)
            return ind;
        ind++;
        var text = Localization.Get(queue.GetInt("queue_time") < 1 ? "Rampart_50" : "msg_buildQueue_full");
        var row = AddRow(list, "image_jinzhichui", $"{Unmet}{text}[-]", "btn_lvdihuangjiantou");
        Block(ind);
        SetGoBtn(slot, queue.GetInt("start_time"), end, UnseenCountdown(row), row.GetWidget<Button>("AddResBtn"), cb);
        m_not_completl_condition_list.Add(row);
        return ind;
    }

    /// <summary>Adds a row that offers to hire a second builder.</summary>
    public void AddCanBuyQueue(XList list, StdCallbackFunc cb, ref int ind)
    {
        var row = AddRow(list, "btn_jianzaoguyong", $"{Notice}{Localization.Get("msg_buildQueue_add")}[-]",
            "btn_lvdijihao");
        SetAction(row,
            () => UIUseItem.Show(HireItem, 1, choice => City.BuySecondQueue(HireItem, 1, choice.GetInt("type"), _ =>
            {
                cb();
                UIMgr.instance.ShowMessage(Localization.Get("buildQueue_tips3"));
            }), 0));
        ind++;
        redIndex = ind;
        canDiamondSpeedUp = false;
        m_not_completl_condition_list.Add(row);
        GuideActionManager.ForceAddClickRect(HireTarget, row.Need("AddResBtn"));
        GlobalManager.instance.guideMgr?.TriggerGuide("RegisteredControl", HireTarget);
    }

    /// <summary>Adds a row for the hired builder, who is free until his hire ends.</summary>
    public void AddBuyingQueue(XList list, JsonTree queue, StdCallbackFunc cb)
    {
        var left = queue.GetInt("queue_time") - Now;
        var row = AddRow(list, "btn_jianzaoguyong", $"{Notice}{Localization.Get("buildQueue_free")}", Met);
        if (left <= 0)
            return;
        (redIndex, redRes, canDiamondSpeedUp) = (-1, false, true);
        UnseenCountdown(row).StartCountdown(left, cb);
    }

    /// <summary>
    /// Counts a running construction down, and makes a button do what is best for it: finish it, ask for help or speed
    /// it up.
    /// </summary>
    public void SetGoBtn(string build_idu, int star_time, int end_time, XCountdown time, Button btn, StdCallbackFunc cb)
    {
        if (build_idu.Length == 0)
        {
            UIMgr.instance.ShowMessage("-/-");
            return;
        }
        var left = Math.Max(end_time - Now, 0);
        var free = Lord.vip_free_time;
        if (left <= free)
        {
            Player.GetEventController().FireEvent("maincity.queue.free", JsonTree.Empty);
            time.StartCountdown(left, XCountdown.GetModeBySeconds(left), cb);
            Offer(XQueueCell.Free,
                () => City.FreeBuildBuilding(build_idu, City.GetBuildLvByIdu(build_idu), 1, _ => cb()));
            return;
        }
        time.StartCountdownSpecial(left, free, XCountdown.GetModeBySeconds(left), cb);
        var union = Player.GetUnionController();
        if (union.CanHelpBuilding(build_idu, HelpBuilding))
            Offer("btn_zidibangzhu", () => City.HelpBuildingRequest(build_idu, "1", _ => cb()));
        else if (union.CanHelpJoinUnion(build_idu, HelpBuilding))
            Offer("btn_zidibangzhu", () =>
            {
                UIStrongestUnionJoin.Show(true);
                cb();
            });
        else
            Offer("btn_lvdihuangjiantou", () => BuildingScreens.OfferSpeedUp(this, build_idu, star_time, end_time, cb));

        void Offer(string sprite, Action action)
        {
            btn.SetButtonSpriteName(sprite);
            SetAction(btn, action);
        }
    }

    private static ZubCityController City => Player.GetZubCityController();

    /// <summary>It only has to tell when the row changes. Its object stays on, or it wouldn't run.</summary>
    private static XCountdown UnseenCountdown(SceneObject row)
    {
        var time = row.GetWidget<XCountdown>("time");
        time.Object.Need<Label>().Enabled = false;
        return time;
    }
}
