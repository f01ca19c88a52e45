namespace Movra.Game;

// Adds rows about the construction queues. If all queues are busy, each has a row with a button to free it sooner.
public partial class XBuildingPublicInfo
{
    private const string NoticeColor = "[36A756]";
    private const string HireItem = "BUILD_HIRE";
    private const string HireGuideTarget = "btn_buyBuildHire";
    private const int HelpBuilding = 1;

    /// <summary>Adds a row for a construction queue that is busy with another building.</summary>
    /// <returns>The index of the last row.</returns>
    public int AddQueueCondition(XList list, string idu, StdCallbackFunc cb, int ind, JsonTree queue)
    {
        var (slot, end) = (queue.GetString("build_idu"), queue.GetInt("time"));
        if (end - Now < 1 || slot == idu)
            return ind;
        ind++;
        var text = Localization.Get(queue.GetInt("queue_time") < 1 ? "Rampart_50" : "msg_buildQueue_full");
        var row = AddRow(list, "image_jinzhichui", $"{UnmetColor}{text}[-]", "btn_lvdihuangjiantou");
        MarkBlocking(ind);
        SetGoBtn(slot, queue.GetInt("start_time"), end, GetHiddenCountdown(row), row.GetWidget<Button>("AddResBtn"),
            cb);
        m_not_completl_condition_list.Add(row);
        return ind;
    }

    /// <summary>Adds a row that offers to hire a second builder.</summary>
    public void AddCanBuyQueue(XList list, StdCallbackFunc cb, ref int ind)
    {
        var row = AddRow(list, "btn_jianzaoguyong", $"{NoticeColor}{Localization.Get("msg_buildQueue_add")}[-]",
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
        GuideActionManager.ForceAddClickRect(HireGuideTarget, row.Need("AddResBtn"));
        GlobalManager.instance.guideMgr?.TriggerGuide("RegisteredControl", HireGuideTarget);
    }

    /// <summary>
    /// Adds a row for the hired second builder, who is idle. The conditions are updated when his hire ends.
    /// </summary>
    public void AddBuyingQueue(XList list, JsonTree queue, StdCallbackFunc cb)
    {
        var secondsLeft = queue.GetInt("queue_time") - Now;
        var row = AddRow(list, "btn_jianzaoguyong", $"{NoticeColor}{Localization.Get("buildQueue_free")}", MetSprite);
        if (secondsLeft <= 0)
            return;
        (redIndex, redRes, canDiamondSpeedUp) = (-1, false, true);
        GetHiddenCountdown(row).StartCountdown(secondsLeft, cb);
    }

    /// <summary>
    /// Starts the countdown of a running construction and gives the button the best action available: finish it for
    /// free, ask for help or speed it up.
    /// </summary>
    public void SetGoBtn(string build_idu, int star_time, int end_time, XCountdown time, Button btn, StdCallbackFunc cb)
    {
        if (build_idu.Length == 0)
        {
            UIMgr.instance.ShowMessage("-/-");
            return;
        }
        var secondsLeft = Math.Max(end_time - Now, 0);
        var freeSeconds = Lord.vip_free_time;
        if (secondsLeft <= freeSeconds)
        {
            Player.GetEventController().FireEvent("maincity.queue.free", JsonTree.Empty);
            time.StartCountdown(secondsLeft, XCountdown.GetModeBySeconds(secondsLeft), cb);
            SetButton(XQueueCell.FreeSprite,
                () => City.FreeBuildBuilding(build_idu, City.GetBuildLvByIdu(build_idu), 1, _ => cb()));
            return;
        }
        time.StartCountdownSpecial(secondsLeft, freeSeconds, XCountdown.GetModeBySeconds(secondsLeft), cb);
        var union = Player.GetUnionController();
        if (union.CanHelpBuilding(build_idu, HelpBuilding))
            SetButton("btn_zidibangzhu", () => City.HelpBuildingRequest(build_idu, "1", _ => cb()));
        else if (union.CanHelpJoinUnion(build_idu, HelpBuilding))
            SetButton("btn_zidibangzhu", () =>
            {
                UIStrongestUnionJoin.Show(true);
                cb();
            });
        else
            SetButton("btn_lvdihuangjiantou", () =>
                BuildingScreens.ShowSpeedUpItems(this, build_idu, star_time, end_time, cb));

        void SetButton(string sprite, Action action)
        {
            btn.SetButtonSpriteName(sprite);
            SetAction(btn, action);
        }
    }

    private static ZubCityController City => Player.GetZubCityController();

    /// <summary>
    /// Returns a row's countdown after hiding its text. The object stays active, because the countdown has to run and
    /// call back at its end.
    /// </summary>
    private static XCountdown GetHiddenCountdown(SceneObject row)
    {
        var time = row.GetWidget<XCountdown>("time");
        time.Object.Need<Label>().Enabled = false;
        return time;
    }
}
