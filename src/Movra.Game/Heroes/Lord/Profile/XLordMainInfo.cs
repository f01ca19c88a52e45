namespace Movra.Game;

/// <summary>Shows the lord's portrait, name, power, diamonds and experience, and keeps them up to date.</summary>
public class XLordMainInfo : XUIBehaviour
{
    private static MainActorController Lord => GlobalManager.main_actor!.GetMainActorController();

    public void UpdateUI()
    {
        xWidget<XLordHead>("LordIcon").UpdateLordIcon();
        UpdateNumbers();
    }

    protected override void OnStart()
    {
        base.OnStart();
        var store = GlobalManager.main_actor!.GetPropController();
        foreach (var path in (ReadOnlySpan<string>)["lord.lv", "lord.head"])
            store.SetPropertyChangeEventListener(path, this, _ => UpdateUI());
        foreach (var path in (ReadOnlySpan<string>)["lord.exp", "lord.sword", "user_info.score.D"])
            store.SetPropertyChangeEventListener(path, this, _ => UpdateNumbers());
        // Some pages have no button "add", because they handle the purchase of diamonds themselves.
        FindWidget<Button>("add").SetListener(UIStoredValueNew.Show);
        UpdateUI();
    }

    private void UpdateNumbers()
    {
        Object.SetText("label_name", Markup.Escape(Lord.name));
        Object.SetText("icon_power/combatPower", NumberFormat.Grouped(Lord.sword));
        Object.SetText("diamond/combatPower", NumberFormat.Grouped(Lord.diamond));
        if (Lord.maxExp > 0)
            xWidget<ProgressBar>("progress").Value =
                Math.Clamp((float)(Lord.exp - MainActorController.GetExpOfLevel(Lord.level)) / Lord.maxExp, 0, 1);
    }
}
