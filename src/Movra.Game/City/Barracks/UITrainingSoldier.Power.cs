namespace Movra.Game;

// After a quick training a spark flies to the title, where the lord's power counts up.
public partial class UITrainingSoldier
{
    private const string PowerTimer = "showCombatPower";
    private const int PowerSeconds = 2;
    private const float FlightSeconds = 0.3f;

    private bool isUseDiamond;

    private static string ShownPowerKey => Lord.uidk + "lord_sword_soldier";

    private static int ShownPower => PlayerPrefsManager.GetInt(ShownPowerKey, Lord.sword);

    private void ShowPower(bool isShown)
    {
        SetActive("combatPower", isShown);
        SetActive("title", !isShown);
    }

    private void FlyPower()
    {
        if (!isUseDiamond || !IsActive())
            return;
        isUseDiamond = false;
        ShowPower(ShownPower < Lord.sword);
        if (ShownPower >= Lord.sword)
            return;
        TimerMgr.instance.RemoveTimer(PowerTimer);
        var spark = xSubObject("flyEff");
        var effect = UIMgr.instance.PlayFX(spark.Need<Widget>(), "ui/baobing_02", 0, spark);
        spark.SetPosition(xSubObject("NeedDiamond").GetPosition());
        Tween.Position(spark, xSubObject("combatPower").GetPosition(), FlightSeconds).Then(() =>
        {
            if (effect != null)
                EngineObject.Destroy(effect);
            CountPower();
        });
    }

    private void CountPower()
    {
        var from = ShownPower;
        var to = Lord.sword;
        var display = xWidget<Widget>("combatPower");
        var counter = xWidget<XCounter>("combatPower");
        PlayerPrefsManager.SetInt(ShownPowerKey, to);
        if (!display.Object.ActiveInHierarchy)
        {
            counter.SetTarget(to);
            return;
        }
        UIMgr.instance.PlayFX(display, "ui/baobing_03", 1)?.SetScale(1.6f);
        counter.StartCount(from, to, Math.Min((to - from) * 0.01f, 1));
        TimerMgr.instance.SetDelayTimer(this, PowerTimer, PowerSeconds, () => ShowPower(false));
    }
}
