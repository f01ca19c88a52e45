using static Movra.Game.ZubCityController;
using static Movra.Game.ZubShopController;

namespace Movra.Game;

// Training in time, for diamonds or for items, and receiving the trained.
public partial class UITrainingSoldier
{
    private const float PER_TIMES = 1;

    private bool is_queue_in_train;

    /// <summary>The training that is repeated while its button is held.</summary>
    private Action? m_hold;
    private double m_nextRepeat;

    private bool CanPay => City.CheckTrainSoldierResEnough(needRes, curNum);

    protected override void OnRenderFrameUpdate()
    {
        // While a request locks the input, nobody tells of the release.
        if (!PointerEvents.Current.IsHeld)
            StopHold();
        if (m_hold is null || Time.Now < m_nextRepeat)
            return;
        m_nextRepeat = Time.Now + PER_TIMES;
        PointerEvents.Current.ConsumePress();
        m_hold();
    }

    private void BindActions()
    {
        OnTap("TrainingBtn", Train);
        OnTap("SpeedTrainingBtn", TrainSoldierByDiamond);
        OnTap("UseItemTrainingBtn", TrainSoldierByItem);
        // Diamonds flow while the button is held only once the player has said that he needn't be asked.
        xSubObject("SpeedTrainingBtn").SetPressListener((_, isPressed) =>
            Hold(isPressed && PlayerPrefsManager.GetInt("UseDiamondTipFlag." + EUseDiamondTipFlag.SOLDIER) == 1,
                TrainSoldierByDiamond));
        xSubObject("UseItemTrainingBtn")
            .SetPressListener((_, isPressed) => Hold(isPressed && CanPay, TrainSoldierByItem));
        OnTap("FinishBtn", () => Receive(0));
        OnTap("DiamondTrainingBtn", () => SpendToFinish(() => WorkLeft, EUseDiamondTipFlag.SOLDIER, () => Receive(1)));
        OnTap("ItemSpeedBtn", () => SpeedUp((item, count) =>
            City.AccelTrainSoldier(item, count, m_build_idu, (int)enItemType.TRAIN_SPEED_UP,
                WhileOpen(_ => RefreshSelectSoldier()))));
    }

    private void Hold(bool isPressed, Action train)
    {
        if (isPressed)
            (m_hold, m_nextRepeat) = (train, Time.Now + PER_TIMES);
        else if (!PointerEvents.Current.IsHeld)
            StopHold();
    }

    private void StopHold() => m_hold = null;

    private void Train()
    {
        if (!HasCount() || !Costs.CanAfford())
            return;
        isUseDiamond = false;
        var seconds = curNum * TroopRules.Row(m_selectSoldier).GetInt("train_time");
        City.TrainSoldierBuilding(m_selectSoldier, m_build_idu, curNum, seconds, TrainSoldierType.Normal, _ =>
        {
            ShowMessage("msg_code_410");
            CloseUI();
        });
    }

    private void TrainSoldierByDiamond()
    {
        if (!CanTrainAtOnce())
            return;
        // A question would take the release of the button, and the hold would never end.
        if (Lord.GetRes("D") < InstantPrice)
            StopHold();
        Spend(() => InstantPrice, EUseDiamondTipFlag.SOLDIER,
            () => TrainAtOnce(TrainSoldierType.UseDiamond, "SpeedTrainingBtn"));
    }

    private void TrainSoldierByItem()
    {
        if (!CanTrainAtOnce())
            return;
        if (m_hold != null && !City.IsShowUseTrainSpeedUpItemBtn(m_selectSoldier, curNum))
        {
            ShowMessage("lack_acc_camp");
            StopHold();
            return;
        }
        City.CheckShowUseTrainSpeedUpItemTip(
            TroopRules.ItemSeconds(m_selectSoldier, curNum),
            WhileOpen(_ => TrainAtOnce(TrainSoldierType.UseTrainItem, "UseItemTrainingBtn")));
        if (UIMgr.instance.IsUIActive("UseTrainSpeedUpItemUI"))
            StopHold();
    }

    private bool CanTrainAtOnce()
    {
        // A refused request calls nobody back, so the mark counts only while the line is busy.
        if (is_queue_in_train && GlobalManager.requestMgr.isBusy)
            return false;
        if (Work is null && HasCount())
        {
            if (CanPay)
                return true;
            ShowMessage("lack_res_camp");
        }
        StopHold();
        return false;
    }

    private void TrainAtOnce(TrainSoldierType kind, string button)
    {
        var count = curNum;
        UIMgr.instance.PlayFX(xWidget<Widget>(button), "ui/baobing_01", 1);
        isUseDiamond = is_queue_in_train = true;
        City.TrainSoldierBuilding(m_selectSoldier, m_build_idu, count, 0, kind, WhileOpen(_ =>
        {
            is_queue_in_train = false;
            // Items that don't cover all of the time leave a training that runs.
            ShowMessage(Work is null ? $"{Text("queue_complete_4")} +{count}" : "msg_code_410");
            RefreshSelectSoldier();
            if (kind == TrainSoldierType.UseDiamond && m_hold is null
                && curTask is { type: (int)TASK_SUB_TYPE.TRAINING_SOLIDER })
                PointAt("Close", ArrowDirection.NONE);
        }));
    }

    private void Receive(int type) => City.TrainSoldierBuildingEnd(type, m_build_idu, WhileOpen(reply =>
    {
        if (reply.ContainsKey("error"))
        {
            CloseUI();
            return;
        }
        ShowMessage("queue_complete_4");
        RefreshSelectSoldier();
        Lead();
    }));
}
