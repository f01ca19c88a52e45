namespace Movra.Game;

/// <summary>The edges of the window throb until an attack arrives.</summary>
public class UIAttackAlert : XUI
{
    private Tween? m_throb;

    public UIAttackAlert() => (uiType, m_clickThrough, isNotice) = (UI_TYPE.TOP, true, true);

    /// <param name="data">Its "time" is that of the arrival.</param>
    public static void Show(JsonTree? data) => UIMgr.instance.ShowUI("AttackAlertUI", JsonTree.Create("data", data));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var alert = xWidget<Sprite>("Alert");
        m_throb?.Stop();
        alert.Alpha = 0.5f;
        var passes = Math.Max(1, WatchTowerController.GetMarchRemainSeconds(e.ps.GetInt("data.time")));
        m_throb = Tween.Alpha(alert.Object, 1, 1).Ease(Easing.OutQuad).Repeat(passes, true).Then(CloseUI);
    }
}
