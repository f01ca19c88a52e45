using static Movra.Game.ZubCityController;
using static Movra.Game.ZubShopController;

namespace Movra.Game;

// Starts training, either timed or at once for diamonds or items, and collects the trained soldiers.
public partial class UITrainingSoldier
{
    private const float RepeatSeconds = 1;

    private bool m_isRequestPending;

    /// <summary>Instant training that is repeated while the player holds its button.</summary>
    private Action? m_heldTraining;
    private double m_nextRepeat;

    private bool CanPay => City.CheckTrainSoldierResEnough(needRes, curNum);

    protected override void OnRenderFrameUpdate()
    {
        // The button's release isn't reported while a request locks the input, so check the pointer itself.
        if (!PointerEvents.Current.IsButtonDown)
            StopHeldTraining();
        if (m_heldTraining is null || Time.Now < m_nextRepeat)
            return;
        m_nextRepeat = Time.Now + RepeatSeconds;
        PointerEvents.Current.ConsumePress();
        m_heldTraining();
    }

    private void BindActions()
    {
        OnTap("TrainingBtn", Train);
        OnTap("SpeedTrainingBtn", TrainSoldierByDiamond);
        OnTap("UseItemTrainingBtn", TrainSoldierByItem);
        // Holding the button spends diamonds repeatedly only if the player has switched off the confirmation.
        xSubObject("SpeedTrainingBtn").SetPressListener((_, isPressed) =>
            UpdateHeldTraining(isPressed
                && PlayerPrefsManager.GetInt("UseDiamondTipFlag." + EUseDiamondTipFlag.SOLDIER) == 1,
                TrainSoldierByDiamond));
        xSubObject("UseItemTrainingBtn")
            .SetPressListener((_, isPressed) => UpdateHeldTraining(isPressed && CanPay, TrainSoldierByItem));
        OnTap("FinishBtn", () => FinishTraining(0));
        OnTap("DiamondTrainingBtn", () =>
            ConfirmFinishPrice(() => WorkSecondsLeft, EUseDiamondTipFlag.SOLDIER, () => FinishTraining(1)));
        OnTap("ItemSpeedBtn", () => ShowSpeedUpItems((item, count) =>
            City.AccelTrainSoldier(item, count, m_build_idu, (int)enItemType.TRAIN_SPEED_UP,
                WhileOpen(_ => RefreshSelectSoldier()))));
    }

    private void UpdateHeldTraining(bool isPressed, Action train)
    {
        if (isPressed)
            (m_heldTraining, m_nextRepeat) = (train, Time.Now + RepeatSeconds);
        else if (!PointerEvents.Current.IsButtonDown)
            StopHeldTraining();
    }

    private void StopHeldTraining() => m_heldTraining = null;

    private void Train()
    {
        if (!CheckCountSelected() || !CostView.CheckAffordable())
            return;
        m_isPowerGainPending = false;
        var seconds = curNum * TroopTable.Row(m_selectedSoldier).GetInt("train_time");
        City.TrainSoldierBuilding(m_selectedSoldier, m_build_idu, curNum, seconds, TrainSoldierType.Normal, _ =>
        {
            ShowMessage("msg_code_410");
            CloseUI();
        });
    }

    private void TrainSoldierByDiamond()
    {
        if (!CanTrainAtOnce())
            return;
        // Stops repeating before the dialog about missing diamonds opens, because the button's release isn't reported
        // behind a dialog.
        if (Lord.GetRes("D") < InstantPrice)
            StopHeldTraining();
        ConfirmPrice(() => InstantPrice, EUseDiamondTipFlag.SOLDIER,
            () => TrainAtOnce(TrainSoldierType.UseDiamond, "SpeedTrainingBtn"));
    }

    private void TrainSoldierByItem()
    {
        if (!CanTrainAtOnce())
            return;
        if (m_heldTraining != null && !City.IsShowUseTrainSpeedUpItemBtn(m_selectedSoldier, curNum))
        {
            ShowMessage("lack_acc_camp");
            StopHeldTraining();
            return;
        }
        City.CheckShowUseTrainSpeedUpItemTip(
            TroopTable.GetSecondsToSpeedUp(m_selectedSoldier, curNum),
            WhileOpen(_ => TrainAtOnce(TrainSoldierType.UseTrainItem, "UseItemTrainingBtn")));
        if (UIMgr.instance.IsUIActive("UseTrainSpeedUpItemUI"))
            StopHeldTraining();
    }

    private bool CanTrainAtOnce()
    {
        // The flag only counts while a request is running, because a refused request leaves it set.
        if (m_isRequestPending && GlobalManager.requestMgr.isBusy)
            return false;
        if (WorkRecord is null && CheckCountSelected())
        {
            if (CanPay)
                return true;
            ShowMessage("lack_res_camp");
        }
        StopHeldTraining();
        return false;
    }

    private void TrainAtOnce(TrainSoldierType kind, string button)
    {
        var count = curNum;
        UIMgr.instance.PlayFX(xWidget<Widget>(button), "ui/baobing_01", 1);
        m_isPowerGainPending = m_isRequestPending = true;
        City.TrainSoldierBuilding(m_selectedSoldier, m_build_idu, count, 0, kind, WhileOpen(_ =>
        {
            m_isRequestPending = false;
            // If the items don't cover the whole time, the rest continues as a timed training.
            ShowMessage(WorkRecord is null ? $"{Text("queue_complete_4")} +{count}" : "msg_code_410");
            RefreshSelectSoldier();
            if (kind == TrainSoldierType.UseDiamond && m_heldTraining is null
                && m_task is { type: (int)TASK_SUB_TYPE.TRAINING_SOLIDER })
                PointAt("Close", ArrowDirection.NONE);
        }));
    }

    private void FinishTraining(int type) => City.TrainSoldierBuildingEnd(type, m_build_idu, WhileOpen(reply =>
    {
        if (reply.ContainsKey("error"))
        {
            CloseUI();
            return;
        }
        ShowMessage("queue_complete_4");
        RefreshSelectSoldier();
        PointAtNextButton();
    }));
}
