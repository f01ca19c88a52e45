namespace Movra.Game;

// After instant training, a spark flies to the title, where a counter shows the lord's power rising.
public partial class UITrainingSoldier
{
    private const string PowerTimer = "showCombatPower";
    private const int PowerSeconds = 2;
    private const float FlightSeconds = 0.3f;

    private bool m_isPowerGainPending;

    private static string LastShownPowerKey => Lord.uidk + "lord_sword_soldier";

    private static int LastShownPower => PlayerPrefsManager.GetInt(LastShownPowerKey, Lord.sword);

    private void ShowPower(bool isShown)
    {
        SetActive("combatPower", isShown);
        SetActive("title", !isShown);
    }

    private void AnimatePowerGain()
    {
        if (!m_isPowerGainPending || !IsActive())
            return;
        m_isPowerGainPending = false;
        ShowPower(LastShownPower < Lord.sword);
        if (LastShownPower >= Lord.sword)
            return;
        TimerMgr.instance.RemoveTimer(PowerTimer);
        var spark = xSubObject("flyEff");
        var effect = UIMgr.instance.PlayFX(spark.Need<Widget>(), "ui/baobing_02", 0, spark);
        spark.SetPosition(xSubObject("NeedDiamond").GetPosition());
        Tween.Position(spark, xSubObject("combatPower").GetPosition(), FlightSeconds).Then(() =>
        {
            if (effect != null)
                EngineObject.Destroy(effect);
            CountUpPower();
        });
    }

    private void CountUpPower()
    {
        var oldPower = LastShownPower;
        var newPower = Lord.sword;
        var display = xWidget<Widget>("combatPower");
        var counter = xWidget<XCounter>("combatPower");
        PlayerPrefsManager.SetInt(LastShownPowerKey, newPower);
        if (!display.Object.ActiveInHierarchy)
        {
            counter.SetTarget(newPower);
            return;
        }
        UIMgr.instance.PlayFX(display, "ui/baobing_03", 1)?.SetScale(1.6f);
        counter.StartCount(oldPower, newPower, Math.Min((newPower - oldPower) * 0.01f, 1));
        TimerMgr.instance.SetDelayTimer(this, PowerTimer, PowerSeconds, () => ShowPower(false));
    }
}
