namespace Movra.Game;

/// <summary>The pause screen. The battle is paused while the screen is open.</summary>
public class UIBattlePause : XUI
{
    public UIBattlePause() => (modal, startsAtOnce) = (MODAL_TYPE.MODAL_WITH_DARK, true);

    private static BattleState? Battle => GlobalManager.instance.currentBattleState;

    public static void Show()
    {
        // Doesn't open if the battle is already paused, for example while a skipped replay shows its result.
        if (GlobalManager.instance.isBattleStart && !Battle!.IsPause() && !TaskController.isGuiding)
            UIMgr.instance.ShowUI("BattlePauseUI");
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        if (Battle is null)
            Log.Error("ui battle pause:currentBattleState is null");
        Battle?.Pause();
        xButton("SettingSounds").SetTextKey(SettingMgr.s_inst.sound_on ? "s_mute_on" : "s_mute_off");
        xSubObject("ExitBtn").SetActive(!TaskController.isGuiding);
        GlobalManager.instance.MuteBackGroundMusic(true);
    }

    public override void OnClose(XEvent e)
    {
        if (!GlobalManager.isQuitting)
            GlobalManager.instance.MuteBackGroundMusic(!SettingMgr.s_inst.bgm_sound_on);
        base.OnClose(e);
    }

    public override void CloseUI()
    {
        Battle?.Resume();
        base.CloseUI();
    }

    protected override void OnStart()
    {
        base.OnStart();
        xButton("ContinueBtn").SetListener(CloseUI);
        xButton("SettingSounds").SetListener(UIVoiceSet.Show);
        xButton("ExitBtn").SetListener(() =>
        {
            CloseUI();
            Battle?.ForceLeaveBattlefield();
            GlobalManager.instance.ResumeBackGroundMusic();
            Battle?.ReturnToLastUI();
        });
    }
}
