namespace Movra.Game;

/// <summary>
/// Controls that are shown on top of a replay. The player can't change the recorded speed, but can skip to the result.
/// </summary>
public class UIPlaybackCombatMain : CombatHud
{
    protected override bool m_isPVPMode => Battle.context?.sceneName == ArenaBattleMgr.Scene;

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        UpdateSpeedBtn(Time.Scale);
    }

    public override void OnClose(XEvent e)
    {
        Time.Scale = 1;
        base.OnClose(e);
    }

    protected override void OnStart()
    {
        base.OnStart();
        xButton("SkipBattle").SetListener(static () => PlaybackMgr.instance.SkipReplay());
    }

    protected override void UpdateSpeedBtn(float speed)
    {
        base.UpdateSpeedBtn(speed);
        xWidget<Sprite>("TimeScale").Grey = speed == GameValue.Time_Scale_1;
    }
}
