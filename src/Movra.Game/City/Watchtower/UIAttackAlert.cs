namespace Movra.Game;

/// <summary>Warns of an attack with pulsing window edges until the attack arrives.</summary>
public class UIAttackAlert : XUI
{
    private Tween? m_pulse;

    public UIAttackAlert() => (uiType, m_clickThrough, isNotice) = (UI_TYPE.TOP, true, true);

    /// <param name="data">Contains the time of arrival as "time".</param>
    public static void Show(JsonTree? data) => UIMgr.instance.ShowUI("AttackAlertUI", JsonTree.Create("data", data));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var alert = xWidget<Sprite>("Alert");
        m_pulse?.Stop();
        alert.Alpha = 0.5f;
        var pulseCount = Math.Max(1, WatchTowerController.GetMarchRemainSeconds(e.ps.GetInt("data.time")));
        m_pulse = Tween.Alpha(alert.Object, 1, 1).Ease(Easing.OutQuad).Repeat(pulseCount, true).Then(CloseUI);
    }
}
