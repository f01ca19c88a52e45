using Tip = Movra.Game.ZubShopController.EUseDiamondTipFlag;

namespace Movra.Game;

/// <summary>
/// The lucky dice game: six levels, each with a prize. A throw wins a level if the sum of the dice lies in a given
/// range. Then the player claims all prizes won so far or continues with the next level.
/// </summary>
public partial class UIFateDice : ThemeGame
{
    public const string Screen = "FateDiceUI";

    private const int Levels = 6;

    private RollDice? m_dice;
    private State m_state;
    private int currentLevel;
    private bool rolling;

    /// <summary>The next throw is free or costs diamonds, or the last throw has won or lost.</summary>
    public enum State
    {
        free,
        diamond,
        success,
        fail,
    }

    protected override string RulesKey => "dice_rule";

    private static DiceController Dice => Player.Need<DiceController>();

    private static JsonTree DiceData => Store.GetSubJsonTree(DiceController.View) ?? JsonTree.Empty;

    private static int ChallengesLeft =>
        Math.Clamp(GetRule("dice_max") - DiceData.GetInt("lucky_num"), 0, GetRule("dice_max"));

    private JsonTree LevelData => DiceData.SubTree($"reward.{currentLevel}");

    private DicePointer Pointer => xWidget<DicePointer>("PointerInfo");

    public static void Show()
    {
        if (UIMgr.instance.IsUIActive(Screen))
            return;
        var wasTabSelected = UIThemeActivities.IsTabSelected(Screen);
        Dice.LuckyDiceView(reply =>
        {
            if (!wasTabSelected || UIThemeActivities.IsTabSelected(Screen))
                UIMgr.instance.ShowUI(Screen, reply);
        });
    }

    /// <summary>
    /// Returns the player's current level, counted from 1, and its state, which decides what he can do.
    /// </summary>
    public static (int Level, State State) GetCurReward(JsonTree view, int freeThrows)
    {
        var ladder = view.SubTree("reward").SubTrees().Select(static level => level.Row).ToList();
        if (ladder.FindIndex(static level => level.GetInt("hit") == 1) is >= 0 and var reached)
            return (reached + 1, State.success);
        var next = Math.Min(ladder.FindLastIndex(static level => level.GetInt("hit") == 2) + 1, ladder.Count - 1);
        return (next + 1, next >= 0 && GetDiceSum(ladder[next]) != 0 ? State.fail
            : view.GetInt("lucky_dice_num") < freeThrows ? State.free : State.diamond);
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Object.ShowBanner("dice");
        UpdateUI();
        OnResync(Reload);
    }

    public override void OnClose(XEvent e)
    {
        m_dice = null;
        Tween.StopAll(Object);
        base.OnClose(e);
    }

    protected override void OnStart()
    {
        base.OnStart();
        SetText("Icon/Num", GetRule("dice_refresh_cost"));
        foreach (var paid in (string[])["btn_play", "btn_try_again"])
        {
            xSubObject(paid).SetText("DiamondNum", GetRule("dice_paly_cost"));
            OnTap(paid, () => Throw(GetRule("dice_paly_cost")));
        }
        OnTap("btn_freePlay", () => Throw(0));
        OnTap("btn_reward", TakeRewards);
        OnTap("btn_finish", TakeRewards);
        OnTap("btn_go_on", GoOn);
        OnTap("btn_give_up", GiveUp);
        OnTap("btn_refresh", Refresh);
        OnTap("btn_help", static () => ShowRules("notice_update_reward"));
        Listen(ZubActivityController.NewDay, Reload);
    }

    private static int GetRule(string key) => Table("kelda_rule").GetInt(key);

    private static int GetDiceSum(JsonTree level) => level.GetInt("d1") + level.GetInt("d2");

    private void Reload() => Dice.LuckyDiceView(WhileOpen(_ =>
    {
        if (!rolling)
            UpdateUI();
    }));

    private void UpdateUI()
    {
        rolling = false;
        UpdateState();
        UpdateReward();
        ShowRange();
        Pointer.PointerMove(m_state == State.success ? GetDiceSum(LevelData) : DicePointer.HomePosition,
            instant: true);
        var lastThrow = m_state == State.free ? DiceData.SubTree($"reward.{currentLevel - 1}") : LevelData;
        BaseRollDice.Preview<RollDice>(xWidget<XModelPreviewer>("XModelPreviewer"), "preview_Dice", "ui/DiceModel",
            dice => (m_dice = dice).SetDiceInitNum(lastThrow.GetInt("d1"), lastThrow.GetInt("d2")));
        HideVictoryReward();
        ShowOutcome(flies: false);
        Object.StartCountdownUntil(ThemeViews.Theme.GetInt("reward_time"), CloseWithHub);
    }

    /// <summary>Updates the current level and state, and shows the buttons and texts that match them.</summary>
    private void UpdateState()
    {
        (currentLevel, m_state) = GetCurReward(DiceData, GetRule("dice_free"));
        var (buttons, hintKey) = m_state switch
        {
            State.free => ("btn_freePlay", ""),
            State.diamond => (currentLevel == 1 ? "btn_play" : "FailBtns", "notice_dice"),
            State.fail => ("FailBtns", "notive_once_again"),
            _ when currentLevel == Levels => ("btn_finish", ""),
            _ => ("SuccessBtns",
                DiceData.GetInt("lucky_dice_num") < GetRule("dice_free") ? "choice_dice" : "choice_dice_paid"),
        };
        xSubObject("Btns").ShowOnly(buttons);
        SetText("Des", hintKey.Length > 0 ? Text(hintKey) : "");
        SetText("participate_time", NameValue("participate_time", ChallengesLeft));
        SetActive("Success", m_state == State.success);
        xWidget<DiceFailTween>("TryAgain").Show(m_state == State.fail, false);
        UpdateRefreshInfo();
    }

    private void UpdateRefreshInfo()
    {
        var used = DiceData.GetInt("refresh_num");
        var max = GetRule("dice_refresh");
        SetActive("RefreshInfo", m_state is State.free or State.diamond);
        SetText("refresh_label", NameValue("reward_update", NumberFormat.Fraction(Math.Max(0, max - used), max)));
        SetActive("btn_refresh", currentLevel == 1 && GetDiceSum(LevelData) == 0);
        SetActive("btn_refresh/Free", used < 1);
        SetActive("btn_refresh/Icon", used > 0);
    }

    private void ShowRange() => Pointer.SetPointerCount(DiceData.GetInt("grid.min"), DiceData.GetInt("grid.max"));

    private void ShowOutcome(bool flies)
    {
        if (m_state is State.success or State.fail)
            ThemeViews.PlaySound(m_state == State.success ? "sound_success" : "sound_fail");
        if (m_state == State.success)
            ShowVictoryReward(flies);
    }

    private void Throw(int price)
    {
        if (ChallengesLeft < 1)
            ShowMessage("dice_code_103", true);
        else if (m_dice != null && !WarnIfRolling())
            ThemeViews.ConfirmPrice(price, Tip.LUCK_DICE_COST, Roll);
    }

    private bool WarnIfRolling()
    {
        if (rolling)
            ShowMessage(Text("throw_ing"));
        return rolling;
    }

    private void Roll()
    {
        rolling = true;
        foreach (var sign in (string[])["TryAgain", "Success", "btn_refresh"])
            SetActive(sign, false);
        SetActive("RefreshInfo", true);
        SetText("Des", "");
        Dice.RollDice((_, status) =>
        {
            if (m_dice == null || !rolling)
                return;
            if (status == "ok")
            {
                RollDie(isFirst: true);
                return;
            }
            rolling = false;
            UpdateState();
        });
    }

    private void RollDie(bool isFirst)
    {
        ThemeViews.PlaySound("sound_throwing_dice");
        m_dice!.Roll(LevelData.GetInt(isFirst ? "d1" : "d2"), isFirst, _ =>
        {
            if (isFirst)
                Pointer.PointerMove(LevelData.GetInt("d1"), () => RollDie(isFirst: false));
            else
                Pointer.PointerMove(GetDiceSum(LevelData), () =>
                    Pointer.Flicker(LevelData.GetInt("hit") == 1, EndThrow));
        });
    }

    private void EndThrow()
    {
        rolling = false;
        UpdateState();
        ShowOutcome(flies: true);
        if (m_state == State.fail)
            Pointer.PointerMove(DicePointer.HomePosition,
                () => Pointer.SliderPointerCount(DiceData.GetInt("grid.min"), DiceData.GetInt("grid.max")));
    }

    /// <summary>Returns a callback for replies that start a new level or a new challenge.</summary>
    private UIEventCallback CreateRoundCallback(Action showLadder) => WhileOpen(_ =>
    {
        UpdateState();
        Pointer.PointerMove(DicePointer.HomePosition);
        ShowRange();
        showLadder();
    });

    private void TakeRewards() => Dice.GetLuckyDiceReward(CreateRoundCallback(() =>
    {
        RecycleVictoryReward();
        RefreshReward();
    }));

    private void GoOn() => Dice.GiveUpReward(CreateRoundCallback(() =>
    {
        HideVictoryReward();
        UpdateReward();
    }));

    private void GiveUp()
    {
        if (WarnIfRolling())
            return;
        // If the player hasn't thrown on this level yet, he may have meant "Take prizes", which was in the same place.
        if (m_state == State.diamond)
            ShowConfirm("dice_give_up", Send);
        else
            Send();

        void Send() => Dice.GiveUpLuckyDice(CreateRoundCallback(RefreshReward));
    }

    private void Refresh()
    {
        if (DiceData.GetInt("refresh_num") is var used && used >= GetRule("dice_refresh"))
            ShowMessage("msg_code_323");
        else
            ThemeViews.ConfirmPrice(
                used < 1 ? 0 : GetRule("dice_refresh_cost"), Tip.LUCK_DICE_REFRESH,
                () => Dice.RefreshLuckyDice(CreateRoundCallback(RefreshReward)));
    }
}
