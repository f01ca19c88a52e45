namespace Movra.Game;

// Adds rows about the builders. If all are busy, each has a row with a button that helps to free him sooner.
public partial class XBuildingPublicInfo
{
    private const string NoticeColor = "[36A756]";
    private const string HireItem = "BUILD_HIRE";
    private const string HireGuideTarget = "btn_buyBuildHire";
    private const int HelpBuilding = 1;

    /// <summary>Adds a row for a builder, unless he is free or works at the given slot.</summary>
    /// <returns>The index of the list's last row.</returns>
    public int AddQueueCondition(XList list, string slotId, StdCallbackFunc cb, int lastIndex, JsonTree queue)
    {
        var (busySlotId, endTime) = (queue.GetString("build_idu"), queue.GetInt("time"));
        if (endTime - Now < 1 || busySlotId == slotId)
            return lastIndex;
        lastIndex++;
        var text = Localization.Get(queue.GetInt("queue_time") < 1 ? "Rampart_50" : "msg_buildQueue_full");
        var row = AddRow(list, "image_jinzhichui", $"{UnmetColor}{text}[-]", "btn_lvdihuangjiantou");
        MarkBlocking(lastIndex);
        SetGoBtn(busySlotId, queue.GetInt("start_time"), endTime, GetHiddenCountdown(row),
            row.GetWidget<Button>("AddResBtn"),
            cb);
        m_not_completl_condition_list.Add(row);
        return lastIndex;
    }

    /// <summary>Adds a row that offers to hire a second builder.</summary>
    public void AddCanBuyQueue(XList list, StdCallbackFunc cb, ref int lastIndex)
    {
        var row = AddRow(list, "btn_jianzaoguyong", $"{NoticeColor}{Localization.Get("msg_buildQueue_add")}[-]",
            "btn_lvdijihao");
        SetAction(row,
            () => UIUseItem.Show(HireItem, 1, choice => City.BuySecondQueue(HireItem, 1, choice.GetInt("type"), _ =>
            {
                cb();
                UIMgr.instance.ShowMessage(Localization.Get("buildQueue_tips3"));
            }), 0));
        lastIndex++;
        redIndex = lastIndex;
        canDiamondSpeedUp = false;
        m_not_completl_condition_list.Add(row);
        GuideActionManager.ForceAddClickRect(HireGuideTarget, row.Need("AddResBtn"));
        GlobalManager.instance.guideMgr?.TriggerGuide("RegisteredControl", HireGuideTarget);
    }

    /// <summary>Adds a row for the hired second builder, who is free.</summary>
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
    /// Starts the countdown of a running construction and gives the button the best available action: finish for free,
    /// ask the alliance for help, or speed up.
    /// </summary>
    public void SetGoBtn(string slotId, int startTime, int endTime, XCountdown countdown, Button button,
        StdCallbackFunc cb)
    {
        if (slotId.Length == 0)
        {
            UIMgr.instance.ShowMessage("-/-");
            return;
        }
        var secondsLeft = Math.Max(endTime - Now, 0);
        var freeSeconds = Lord.vip_free_time;
        if (secondsLeft <= freeSeconds)
        {
            Player.GetEventController().FireEvent("maincity.queue.free", JsonTree.Empty);
            countdown.StartCountdown(secondsLeft, XCountdown.GetModeBySeconds(secondsLeft), cb);
            SetButton(XQueueCell.FreeSprite,
                () => City.FreeBuildBuilding(slotId, City.GetBuildLvByIdu(slotId), 1, _ => cb()));
            return;
        }
        countdown.StartCountdownSpecial(secondsLeft, freeSeconds, XCountdown.GetModeBySeconds(secondsLeft), cb);
        var union = Player.GetUnionController();
        if (union.CanHelpBuilding(slotId, HelpBuilding))
            SetButton("btn_zidibangzhu", () => City.HelpBuildingRequest(slotId, "1", _ => cb()));
        else if (union.CanHelpJoinUnion(slotId, HelpBuilding))
            SetButton("btn_zidibangzhu", () =>
            {
                UIStrongestUnionJoin.Show(true);
                cb();
            });
        else
            SetButton("btn_lvdihuangjiantou", () =>
                BuildingScreens.ShowSpeedUpItems(this, slotId, startTime, endTime, cb));

        void SetButton(string sprite, Action action)
        {
            button.SetButtonSpriteName(sprite);
            SetAction(button, action);
        }
    }

    private static ZubCityController City => Player.GetZubCityController();

    /// <summary>
    /// Hides the text of a row's countdown and returns the countdown. Its object stays active, because an inactive
    /// countdown wouldn't run.
    /// </summary>
    private static XCountdown GetHiddenCountdown(SceneObject row)
    {
        var countdown = row.GetWidget<XCountdown>("time");
        countdown.Object.Need<Label>().Enabled = false;
        return countdown;
    }
}
