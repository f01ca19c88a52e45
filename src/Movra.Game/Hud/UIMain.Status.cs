namespace Movra.Game;

// The lord's name, VIP level, power and resources.
public partial class UIMain
{
    [Callable]
    public void UpdateLord()
    {
        if (FindWidget<XLordHead>("LordIcon") is { } head)
            head.UpdateLordIcon();
        if (FindWidget<XResourceBar>("Resources") is { } resources)
            resources.UpdateUI();
        if (FindWidget<Label>("lordName") is { } name)
            name.Text = Markup.Escape(Player.GetMainActorController().name);
        UpdateVip();
        UpdateCombatPower();
        UpdateDiamond();
    }

    public void UpdateVip()
    {
        if (FindWidget<Label>("vipLevel") is { } label)
            label.Text = string.Format(CultureInfo.InvariantCulture, "VIP {0}",
                Player.GetMainActorController().vip_pointLevel);
    }

    public void UpdateDiamond()
    {
        if (FindWidget<Label>("Resources/D/combatPower") is { } label)
            label.Text = Store.GetInt64("user_info.score.D").ToString("N0", CultureInfo.InvariantCulture);
        // The diamonds open the recharge screen, which also has the reward for the time online.
        FindChild("Resources/D").SetGuidePoint(IsShowRedPoint("PAYMENT"));
    }

    /// <summary>Updates the lord's power, with an animation if it has risen since the player last saw it.</summary>
    public void UpdateCombatPower()
    {
        if (FindWidget<Widget>("combatPower") is not { } power
            || FindWidget<XCounter>("combatPower") is not { } counter)
            return;
        var key = ZubPropController.uidk + "lord_sword";
        var target = Store.GetInt("lord.sword");
        var start = PreferenceStore.Current.GetInt(key, -1);
        var rises = start >= 0 && start < target;
        SetActive("flowLordSwordIncrease", rises);
        if (rises)
        {
            UIMgr.instance.PlayFX(power, "ui/zhanli", 1);
            UIMgr.ShowWidgetScaleAnimation(power.Object, 1.3f, 1);
            counter.StartCount(start, target, 2);
            AnimateIncrease(power);
        }
        else
        {
            counter.SetTarget(target);
        }
        PreferenceStore.Current.SetInt(key, target);
    }

    private void AnimateIncrease(Widget power)
    {
        if (FindChild("flowLordSwordIncrease") is not { } sign)
            return;
        var from = power.Transform.LocalPosition + new Vector3(power.Width / 4, -power.Height, 0);
        if (sign.GetComponent<PositionTween>() is { } move)
        {
            move.From = from;
            move.To = from + new Vector3(0, 100, 0);
            move.Restart();
        }
        if (sign.GetComponent<AlphaTween>() is { } fade)
            fade.Restart();
    }
}
