/*
 * Connects the battle's buttons to three kinds of input: hero skills, speed and automatic skill
 * use. The handlers stamp each action with the current step and hand it to the battle's input
 * manager. OnStart binds the listeners, OnShow sets the initial state from the battle, the
 * campaign and the saved speed, and SmartUpdate keeps the skill buttons in line with their units.
 */
namespace Movra.Game;

/// <summary>
/// Controls that are shown on top of a battle. They only record the player's actions, which the next step of the battle
/// carries out.
/// </summary>
public class UICombatMain : CombatHud
{
    private static readonly float[] s_speeds = [GameValue.Time_Scale_1, GameValue.Time_Scale_2, GameValue.Time_Scale_3];

    protected override bool m_isPVPMode => Battle.name == "arena";

    private static BattleUserInputMgr Inputs => BattleMgr.instance.battleUserInputMgr;

    private static int CurrentStep => BattleTimeMgr.instance.frameCount;

    private static MainlineController? Campaign => GlobalManager.main_actor?.FindMainlineController();

    /// <summary>
    /// The key starts with the player's own id, so that players who share a device keep separate
    /// speeds.
    /// </summary>
    private static string SpeedKey => GlobalManager.main_actor!.GetMainActorController().uidk + "_vip_time_scale";

    private static float SavedSpeed => PreferenceStore.Current.GetFloat(SpeedKey, s_speeds[0]);

    private SceneObject AutoCheckmark => xSubObject("AutoBattle/Auto");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var events = GlobalManager.instance.battleEventService;
        events.SetEventListener("freeze_combat_state_start", this,
            static _ => ScreenEffectManager.instance.ShowScreenDimmed(true));
        events.SetEventListener("freeze_combat_state_end", this,
            static _ => ScreenEffectManager.instance.ShowScreenDimmed(false));
        AutoCheckmark.SetActive(Battle.IsTeamAutoUseActiveSkill());
        // Without a campaign the comparison is null != "", which is true, so the switch stays
        // visible. Only a campaign with an empty current level hides it.
        xSubObject("AutoBattle").SetActive(Campaign?.GetCurrentLevel() != "");
        xSubObject("TimeScale").SetActive(Campaign != null);
        // Leaves the speed of a simulated replay to the recording, because it affects the length of a step and so the
        // course of the battle.
        if (Campaign is { } campaign && Battle.context?.userInput is null)
        {
            // If the last level that the player won has unlocked a speed, the battle starts with that speed.
            var unlockedIndex = Array.FindLastIndex(s_speeds,
                speed => speed > 1 && UnlockLevelOf(speed) == campaign.GetCurrentLevel());
            // The index is -1 if no speed was unlocked, and then the saved speed applies. SetSpeed
            // also saves its argument, so a newly unlocked speed becomes the preference.
            SetSpeed(unlockedIndex > 0 ? s_speeds[unlockedIndex] : SavedSpeed);
        }
        StartSmartUpdate();
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_waitInterval = 0.4f;
        xButton("TimeScale").SetListener(SelectNextSpeed);
        xButton("AutoBattle").SetListener(ToggleAutoSkills);
        UIMgr.instance.eventService.SetEventListener(
            "auto_use_active_change", this, _ => AutoCheckmark.SetActive(Battle.IsTeamAutoUseActiveSkill()));
    }

    protected override void SmartUpdate()
    {
        base.SmartUpdate();
        foreach (var button in m_skillBtnList)
            button.SetCanUseSkill(IsReady(button.GetHeroObj()));
    }

    protected override void SetUpButton(XActiveSkillButtonNew button, SceneObject unit)
    {
        // SetUnit has to run first, because it writes the hero's id into the object's name.
        var id = button.Object.Name;
        GuideActionManager.ForceAddClickRect("battle_hero_skill_btn_" + id, button.Object);
        button.SetListener(() =>
        {
            // Checks again on the click, because the light is refreshed only at intervals and the
            // unit may have changed since.
            if (!IsReady(unit))
                return;
            UIMgr.instance.PlayFX(button.xWidget<Widget>("vb"), "ui/ui_fx_nuqi02", 1, button.Object);
            button.SetCanUseSkill(false);
            Inputs.ManualUseSkill(CurrentStep, id);
        });
    }

    private static bool IsReady(SceneObject? unit) =>
        unit != null && unit.GetActiveSkillController().IsCanUseActiveSkill();

    /// <summary>Returns the id of the campaign level that unlocks a speed.</summary>
    private static string UnlockLevelOf(float speed) =>
        MainlineController.Rules.GetString($"barrier_speed{Array.IndexOf(s_speeds, speed) + 1}");

    /// <summary>
    /// Needs a campaign, which OnShow ensures by hiding the button without one.
    /// </summary>
    private void SelectNextSpeed()
    {
        // Wraps from the last speed to the first. A saved value that isn't in the list gives -1 +
        // 1 = 0, the first speed.
        var nextIndex = (Array.IndexOf(s_speeds, SavedSpeed) + 1) % s_speeds.Length;
        var isLocked = nextIndex > 0 && !Campaign!.IsPassLevel(UnlockLevelOf(s_speeds[nextIndex]));
        // A locked second speed only shows a message and keeps the current speed. A locked third
        // speed returns to the first.
        if (isLocked && nextIndex == 1)
            UIMgr.instance.ShowMessage("msg_acc_raid");
        else
            SetSpeed(s_speeds[isLocked ? 0 : nextIndex]);
    }

    private void SetSpeed(float speed)
    {
        PreferenceStore.Current.SetFloat(SpeedKey, speed);
        Inputs.SetBattleTimeScale(CurrentStep, speed);
        UpdateSpeedBtn(speed);
    }

    private void ToggleAutoSkills()
    {
        // The checkmark itself holds the state, so it has to flip before the next two lines read
        // it.
        AutoCheckmark.SetActive(!AutoCheckmark.ActiveSelf);
        Inputs.SetAutoUseActiveSkill(CurrentStep, AutoCheckmark.ActiveSelf);
        BattleState.SaveAutoBattleSetting(Battle.name, AutoCheckmark.ActiveSelf);
    }
}
