using Tip = Movra.Game.ZubShopController.EUseDiamondTipFlag;

namespace Movra.Game;

/// <summary>
/// A ladder of six prizes, climbed by throws whose sum must hit a range. After each hit the player takes all or goes
/// on.
/// </summary>
public partial class UIFateDice : ThemeGame
{
    public const string Screen = "FateDiceUI";

    private const int Levels = 6;

    private RollDice? m_dice;
    private State m_state;
    private int curRewardId;
    private bool rolling;

    public enum State
    {
        free,
        diamond,
        success,
        fail,
    }

    protected override string RulesKey => "dice_rule";

    private static DiceController Dice => Player.Need<DiceController>();

    private static JsonTree View => Store.GetSubJsonTree(DiceController.View) ?? JsonTree.Empty;

    private static int ChallengesLeft => Math.Clamp(Rule("dice_max") - View.GetInt("lucky_num"), 0, Rule("dice_max"));

    private JsonTree curReward => View.SubTree($"reward.{curRewardId}");

    private DicePointer Pointer => xWidget<DicePointer>("PointerInfo");

    public static void Show()
    {
        if (UIMgr.instance.IsUIActive(Screen))
            return;
        var isTab = UIThemeActivities.StillWants(Screen);
        Dice.LuckyDiceView(reply =>
        {
            if (!isTab || UIThemeActivities.StillWants(Screen))
                UIMgr.instance.ShowUI(Screen, reply);
        });
    }

    /// <summary>The level that the player stands on, from 1, and what he can do there.</summary>
    public static (int Level, State State) GetCurReward(JsonTree view, int freeThrows)
    {
        var ladder = view.SubTree("reward").SubTrees().Select(static level => level.Row).ToList();
        if (ladder.FindIndex(static level => level.GetInt("hit") == 1) is >= 0 and var reached)
            return (reached + 1, State.success);
        var next = Math.Min(ladder.FindLastIndex(static level => level.GetInt("hit") == 2) + 1, ladder.Count - 1);
        return (next + 1, next >= 0 && SumOf(ladder[next]) != 0 ? State.fail
            : view.GetInt("lucky_dice_num") < freeThrows ? State.free : State.diamond);
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Object.ShowBanner("dice");
        UpdateUI();
        OnResync(Reread);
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
        SetText("Icon/Num", Rule("dice_refresh_cost"));
        foreach (var paid in (string[])["btn_play", "btn_try_again"])
        {
            xSubObject(paid).SetText("DiamondNum", Rule("dice_paly_cost"));
            OnTap(paid, () => Throw(Rule("dice_paly_cost")));
        }
        OnTap("btn_freePlay", () => Throw(0));
        OnTap("btn_reward", TakeRewards);
        OnTap("btn_finish", TakeRewards);
        OnTap("btn_go_on", GoOn);
        OnTap("btn_give_up", GiveUp);
        OnTap("btn_refresh", Refresh);
        OnTap("btn_help", static () => ShowRules("notice_update_reward"));
        Listen(ZubActivityController.NewDay, Reread);
    }

    private static int Rule(string key) => Table("kelda_rule").GetInt(key);

    private static int SumOf(JsonTree level) => level.GetInt("d1") + level.GetInt("d2");

    private void Reread() => Dice.LuckyDiceView(WhileOpen(_ =>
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
        Pointer.PointerMove(m_state == State.success ? SumOf(curReward) : DicePointer.Home, instant: true);
        var lying = m_state == State.free ? View.SubTree($"reward.{curRewardId - 1}") : curReward;
        BaseRollDice.Preview<RollDice>(xWidget<XModelPreviewer>("XModelPreviewer"), "preview_Dice", "ui/DiceModel",
            dice => (m_dice = dice).SetDiceInitNum(lying.GetInt("d1"), lying.GetInt("d2")));
        HideVictoryReward();
        ShowOutcome(flies: false);
        Object.RunClockUntil(ThemeViews.Theme.GetInt("reward_time"), LeaveTabs);
    }

    /// <summary>Reads the level and the state anew, and shows the buttons and texts that go with them.</summary>
    private void UpdateState()
    {
        (curRewardId, m_state) = GetCurReward(View, Rule("dice_free"));
        var (buttons, hint) = m_state switch
        {
            State.free => ("btn_freePlay", ""),
            State.diamond => ("btn_play", "notice_dice"),
            State.fail => ("FailBtns", "notive_once_again"),
            _ => curRewardId < Levels ? ("SuccessBtns", "choice_dice") : ("btn_finish", ""),
        };
        xSubObject("Btns").ShowOnly(buttons);
        SetText("Des", hint.Length > 0 ? Text(hint) : "");
        SetText("participate_time", NameValue("participate_time", ChallengesLeft));
        SetActive("Success", m_state == State.success);
        xWidget<DiceFailTween>("TryAgain").Show(m_state == State.fail, false);
        UpdateRefreshInfo();
    }

    private void UpdateRefreshInfo()
    {
        var used = View.GetInt("refresh_num");
        var max = Rule("dice_refresh");
        SetActive("RefreshInfo", m_state is State.free or State.diamond);
        SetText("refresh_label", NameValue("reward_update", NumberFormat.Fraction(Math.Max(0, max - used), max)));
        SetActive("btn_refresh", curRewardId == 1 && SumOf(curReward) == 0);
        SetActive("btn_refresh/Free", used < 1);
        SetActive("btn_refresh/Icon", used > 0);
    }

    private void ShowRange() => Pointer.SetPointerCount(View.GetInt("grid.min"), View.GetInt("grid.max"));

    private void ShowOutcome(bool flies)
    {
        if (m_state is State.success or State.fail)
            ThemeViews.Play(m_state == State.success ? "sound_success" : "sound_fail");
        if (m_state == State.success)
            ShowVictoryReward(flies);
    }

    private void Throw(int price)
    {
        if (ChallengesLeft < 1)
            ShowMessage("dice_code_103", true);
        else if (m_dice != null && !IsRolling())
            ThemeViews.Spend(price, Tip.LUCK_DICE_COST, Roll);
    }

    private bool IsRolling()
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
        Dice.RollDice((_, error) =>
        {
            if (m_dice == null || !rolling)
                return;
            if (error == "ok")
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
        ThemeViews.Play("sound_throwing_dice");
        m_dice!.Roll(curReward.GetInt(isFirst ? "d1" : "d2"), isFirst, _ =>
        {
            if (isFirst)
                Pointer.PointerMove(curReward.GetInt("d1"), () => RollDie(isFirst: false));
            else
                Pointer.PointerMove(SumOf(curReward), () => Pointer.Flicker(curReward.GetInt("hit") == 1, EndThrow));
        });
    }

    private void EndThrow()
    {
        rolling = false;
        UpdateState();
        ShowOutcome(flies: true);
        if (m_state == State.fail)
            Pointer.PointerMove(DicePointer.Home,
                () => Pointer.SliderPointerCount(View.GetInt("grid.min"), View.GetInt("grid.max")));
    }

    /// <summary>For a reply that begins a level or a challenge.</summary>
    private UIEventCallback Begins(Action showLadder) => WhileOpen(_ =>
    {
        UpdateState();
        Pointer.PointerMove(DicePointer.Home);
        ShowRange();
        showLadder();
    });

    private void TakeRewards() => Dice.GetLuckyDiceReward(Begins(() =>
    {
        RecycleVictoryReward();
        RefreshReward();
    }));

    private void GoOn() => Dice.GiveUpReward(Begins(() =>
    {
        HideVictoryReward();
        UpdateReward();
    }));

    private void GiveUp()
    {
        if (!IsRolling())
            Dice.GiveUpLuckyDice(Begins(RefreshReward));
    }

    private void Refresh()
    {
        if (View.GetInt("refresh_num") is var used && used >= Rule("dice_refresh"))
            ShowMessage("msg_code_323");
        else
            ThemeViews.Spend(
                used < 1 ? 0 : Rule("dice_refresh_cost"), Tip.LUCK_DICE_REFRESH,
                () => Dice.RefreshLuckyDice(Begins(RefreshReward)));
    }
}
