namespace Movra.Game;

/// <summary>
/// Base of the training and promotion screens: shows the soldier, the selected count with its cost, and running work.
/// </summary>
/// <param name="work">Key of the running work in the building's record: "train" or "upgrade".</param>
public abstract class BarracksScreen(string work) : TroopScreen
{
    private const int PriceUpdateSeconds = 10;

    protected XNumSelectProcessBar CountSelector { get; private set; } = null!;

    protected int curNum => CountSelector.curNum;

    /// <summary>Cost of one soldier, by resource.</summary>
    protected JsonTree needRes { get; set; } = JsonTree.Empty;

    /// <summary>Price in diamonds for getting the selected number of soldiers at once.</summary>
    protected int InstantPrice { get; private set; }

    /// <summary>Seconds until the running work is finished.</summary>
    protected int WorkSecondsLeft => (Work?.GetInt("time") ?? 0) - Now;

    protected JsonTree? Work => Building.GetSubJsonTree(work) is { IsEmpty: false } record ? record : null;

    protected abstract int DurationSeconds { get; }

    protected XSoldierRes CostView => xWidget<XSoldierRes>("ResInfo");

    protected static void ShowTier(SceneObject cell, string id)
    {
        cell.GetWidget<Sprite>("Icon").SetSpriteName("Mini" + TroopRules.Row(id).GetString("head"));
        cell.SetText("name", City.ToRomanNum(TroopRules.Row(id).GetInt("grade")) ?? "");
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

    /// <summary>Redraws the screen and restores the selected count, as far as the new maximum allows.</summary>
    protected void RedrawKeepingCount(Action draw)
    {
        var chosen = curNum;
        draw();
        if (Work is null)
            CountSelector.SetNum(chosen);
    }

    protected virtual void UpdateRes()
    {
        CostView.UpdateView(curNum, needRes);
        SetText("realTime", NumberFormat.Duration(DurationSeconds));
        SetText("NeedDiamond", InstantPrice = CostView.InstantPrice(DurationSeconds));
    }

    /// <summary>
    /// Shows the running or finished work instead of the count selection. Returns false if there is no work.
    /// </summary>
    protected bool ShowWork(Func<JsonTree, string> describe, StdCallbackFunc onFinished)
    {
        SetActive("DownShowInfo", Work is null);
        SetActive("DownUpgradeInfo", Work != null);
        if (Work is not { } record)
            return false;
        var (panel, left) = (xSubObject("DownUpgradeInfo"), record.GetInt("time") - Now);
        var (time, bar) = (panel.GetWidget<XCountdown>("Time"), panel.GetWidget<XProgressSlideBar>("ProgressBar"));
        panel.SetText("TrainingDesc", describe(record));
        panel.SetActive("Running", left > 0);
        panel.SetActive("FinishBtn", left <= 0);
        if (left <= 0)
        {
            bar.Stop();
            bar.Object.Need<ProgressBar>().Value = 1;
            time.StartCountdown(0, XCountdown.MODE.H_M_S);
            return true;
        }
        bar.StartProgress(left, Math.Max(left, record.GetInt("total_time")), false);
        time.StartCountdownTimer(left, XCountdown.GetModeBySeconds(left), PriceUpdateSeconds, () =>
        {
            var price = Items.GetNeedDiamond("T", time.remainingSeconds);
            panel.SetText("FinishDiamond", price);
            UIMgr.instance.OnEvent("UpgradeItemTipUI", "UpdateUI", price);
        }, onFinished);
        return true;
    }

    protected void ShowSpeedUpItems(Action<string, int> use)
    {
        if (Work is { } record)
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
