namespace Movra.Game;

/// <summary>
/// Base class of the screens that train and promote soldiers. Shows the soldier, the selected count with its cost, and
/// the training or promotion in progress.
/// </summary>
/// <param name="workKey">Key of the training or promotion in the building's record: "train" or "upgrade".</param>
public abstract class BarracksScreen(string workKey) : TroopScreen
{
    private const int PriceUpdateSeconds = 10;

    protected XNumSelectProcessBar CountSelector { get; private set; } = null!;

    protected int curNum => CountSelector.curNum;

    /// <summary>Cost of one soldier, by resource.</summary>
    protected JsonTree needRes { get; set; } = JsonTree.Empty;

    /// <summary>Price in diamonds for getting the selected number of soldiers at once.</summary>
    protected int InstantPrice { get; private set; }

    /// <summary>Seconds until the training or promotion ends; 0 or less if there is none or it is finished.</summary>
    protected int WorkSecondsLeft => (WorkRecord?.GetInt("time") ?? 0) - Now;

    /// <summary>The record of the training or promotion, in progress or finished; null if there is none.</summary>
    protected JsonTree? WorkRecord => Building.GetSubJsonTree(workKey) is { IsEmpty: false } record ? record : null;

    protected abstract int DurationSeconds { get; }

    protected XSoldierRes CostView => xWidget<XSoldierRes>("ResInfo");

    protected static void ShowTier(SceneObject cell, string id)
    {
        cell.GetWidget<Sprite>("Icon").SetSpriteName("Mini" + TroopTable.Row(id).GetString("head"));
        cell.SetText("name", City.ToRomanNum(TroopTable.Row(id).GetInt("grade")) ?? "");
    }

    protected override void OnStart()
    {
        base.OnStart();
        CountSelector = Object.SetUpCountSelector();
        CostView.ResourcesChanged = UpdateRes;
    }

    protected void ShowSoldier(string id, (int Attack, int Defence, int Life) maxStats, bool isGrey = false)
    {
        SetText("title", BuildingScreens.Title(Building.GetString("build_id")));
        new SelectSoldierView(xSubObject("SoldierInfo")).UpdateView(
            id, City.GetUpgradeSoliderCount(id), City.GetSoliderCount(id), maxStats.Attack, maxStats.Defence,
            maxStats.Life, isGrey);
    }

    protected void SetCountRange(int maxNum, int count)
    {
        SetText("Sum", $"/{maxNum:N0}");
        CountSelector.SetNum(maxNum, XNumSelectProcessBar.NumDisplayFormat.Num, UpdateRes);
        CountSelector.SetNum(count);
    }

    /// <summary>Redraws the screen, then restores the selected count, limited to the new maximum.</summary>
    protected void RedrawKeepingCount(Action draw)
    {
        var chosen = curNum;
        draw();
        if (WorkRecord is null)
            CountSelector.SetNum(chosen);
    }

    protected virtual void UpdateRes()
    {
        CostView.UpdateView(curNum, needRes);
        SetText("realTime", NumberFormat.Duration(DurationSeconds));
        SetText("NeedDiamond", InstantPrice = CostView.InstantPrice(DurationSeconds));
    }

    /// <summary>
    /// Shows the training or promotion, in progress or finished, instead of the count selector. Returns false if there
    /// is none.
    /// </summary>
    protected bool ShowWork(Func<JsonTree, string> describe, StdCallbackFunc onFinished)
    {
        SetActive("DownShowInfo", WorkRecord is null);
        SetActive("DownUpgradeInfo", WorkRecord != null);
        if (WorkRecord is not { } record)
            return false;
        var (panel, secondsLeft) = (xSubObject("DownUpgradeInfo"), record.GetInt("time") - Now);
        var (countdown, bar) = (panel.GetWidget<XCountdown>("Time"), panel.GetWidget<XProgressSlideBar>("ProgressBar"));
        panel.SetText("TrainingDesc", describe(record));
        panel.SetActive("Running", secondsLeft > 0);
        panel.SetActive("FinishBtn", secondsLeft <= 0);
        if (secondsLeft <= 0)
        {
            bar.Stop();
            bar.Object.Need<ProgressBar>().Value = 1;
            countdown.StartCountdown(0, XCountdown.MODE.H_M_S);
            return true;
        }
        bar.StartProgress(secondsLeft, Math.Max(secondsLeft, record.GetInt("total_time")), false);
        countdown.StartCountdownTimer(secondsLeft, XCountdown.GetModeBySeconds(secondsLeft), PriceUpdateSeconds, () =>
        {
            var price = Items.GetNeedDiamond("T", countdown.remainingSeconds);
            panel.SetText("FinishDiamond", price);
            UIMgr.instance.OnEvent("UpgradeItemTipUI", "UpdateUI", price);
        }, onFinished);
        return true;
    }

    protected void ShowSpeedUpItems(Action<string, int> use)
    {
        if (WorkRecord is { } record)
            OfferSpeedUp(enItemType.TRAIN_SPEED_UP, record.GetInt("time"), record.GetInt("total_time"),
                m_build_idu, use);
        else
            CloseUI();
    }

    /// <summary>Whether at least one soldier is selected. Shows a message if not.</summary>
    protected bool CheckCountSelected()
    {
        if (curNum < 1)
            ShowMessage("Maincity_136");
        return curNum >= 1;
    }
}
