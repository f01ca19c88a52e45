/*
 * Places a banner with a running countdown at its start position and, after a delay, shrinks it
 * while it flies to the target object, closing when it arrives.
 */
namespace Movra.Game;

/// <summary>
/// A banner with the remaining time of the battle. After a moment it flies to the given object and closes.
/// </summary>
public class UICountDownPrompt : XUI
{
    private const float StaySeconds = 1.5f, FlightSeconds = 0.5f;

    public UICountDownPrompt() => m_clickThrough = true;

    public static void Show(int seconds, SceneObject? flyToGo) =>
        UIMgr.instance.ShowUI("CountDownPromptUI", JsonTree.Create("seconds", seconds, "flyToGo", flyToGo));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var banner = xSubObject("countDown");
        var target = e.ps.GetSceneObject("flyToGo");
        // A flight leaves the banner at 0.3 of its size and at the target's position, so size and
        // position are both reset in case the same object is shown again.
        banner.SetScale(1);
        banner.Transform.LocalPosition = xSubObject("beginPos").Transform.LocalPosition;
        var countdown = xWidget<XBattleTimeCountDown>("countDown");
        countdown.before_string = Localization.Get("s_battle_count_down_prompt");
        countdown.StartCountdown(XCountdown.MODE.M_S);
        DelayCall(StaySeconds, _ =>
        {
            if (target == null)
                return;
            Tween.Scale(banner, new Vector3(0.3f), FlightSeconds);
            Tween.Position(banner, target.GetPosition(), FlightSeconds).Then(CloseUI);
        });
    }
}
