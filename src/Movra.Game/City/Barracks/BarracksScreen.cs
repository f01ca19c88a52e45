namespace Movra.Game;

/// <summary>
/// What training and promotion share: the soldier, a count with its costs, and the work once it runs.
/// </summary>
/// <param name="work">The member of the building's entry that holds the work.</param>
public abstract class BarracksScreen(string work) : TroopScreen
{
    private const int PriceSeconds = 10;

    protected XNumSelectProcessBar Count { get; private set; } = null!;

    protected int curNum => Count.curNum;

    /// <summary>What one soldier costs.</summary>
    protected JsonTree needRes { get; set; } = JsonTree.Empty;

    /// <summary>The diamonds that have the chosen count ready at once.</summary>
    protected int InstantPrice { get; private set; }

    /// <summary>The seconds that the running work still takes.</summary>
    protected int WorkLeft => (Work?.GetInt("time") ?? 0) - Now;

    protected JsonTree? Work => Building.GetSubJsonTree(work) is { IsEmpty: false } record ? record : null;

    protected abstract int Seconds { get; }

    protected XSoldierRes Costs => xWidget<XSoldierRes>("ResInfo");

    protected static void ShowTier(SceneObject cell, string id)
    {
        cell.GetWidget<Sprite>("Icon").SetSpriteName("Mini" + TroopRules.Row(id).GetString("head"));
        cell.SetText("name", City.ToRomanNum(TroopRules.Row(id).GetInt("grade")) ?? "");
    }

    protected override void OnStart()
    {
        base.OnStart();
        Count = Object.CountSelector();
        Costs.Supplied = UpdateRes;
    }

    protected void ShowSoldier(string id, (int Attack, int Defence, int Life) best, bool isGrey = false)
    {
        SetText("title", BuildingScreens.Title(Building.GetString("build_id")));
        new SelectSoldierView(xSubObject("SoldierInfo")).UpdateView(
            id, City.GetUpgradeSoliderCount(id), City.GetSoliderCount(id), best.Attack, best.Defence,
            best.Life, isGrey);
    }

    protected void OfferCount(int maxNum, int count)
    {
        SetText("Sum", $"/{maxNum:N0}");
        Count.SetNum(maxNum, XNumSelectProcessBar.NumDisplayFormat.Num, UpdateRes);
        Count.SetNum(count);
    }

    /// <summary>Draws anew what may have changed meanwhile. The chosen count stays, as far as it can.</summary>
    protected void KeepSelection(Action draw)
    {
        var chosen = curNum;
        draw();
        if (Work is null)
            Count.SetNum(chosen);
    }

    protected virtual void UpdateRes()
    {
        Costs.UpdateView(curNum, needRes);
        SetText("realTime", NumberFormat.Duration(Seconds));
        SetText("NeedDiamond", InstantPrice = Costs.InstantPrice(Seconds));
    }

    /// <summary>Shows the running or finished work in place of the choice; false when there is none.</summary>
    protected bool ShowWork(Func<JsonTree, string> describe, StdCallbackFunc over)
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
        time.StartCountdownTimer(left, XCountdown.GetModeBySeconds(left), PriceSeconds, () =>
        {
            var price = Items.GetNeedDiamond("T", time.remainingSeconds);
            panel.SetText("FinishDiamond", price);
            UIMgr.instance.OnEvent("UpgradeItemTipUI", "UpdateUI", price);
        }, over);
        return true;
    }

    protected void SpeedUp(Action<string, int> use)
    {
        if (Work is { } record)
            OfferSpeedUp(enItemType.TRAIN_SPEED_UP, record.GetInt("time"), record.GetInt("total_time"),
                m_build_idu, use);
        else
            CloseUI();
    }

    /// <summary>Whether any soldier is chosen; if not, the player is told.</summary>
    protected bool HasCount()
    {
        if (curNum < 1)
            ShowMessage("Maincity_136");
        return curNum >= 1;
    }
}
