namespace Movra.Game;

/// <summary>The lord's head with his name, power, diamonds and experience; it keeps itself current.</summary>
public class XLordMainInfo : XUIBehaviour
{
    private static MainActorController Lord => GlobalManager.main_actor!.GetMainActorController();

    public void UpdateUI()
    {
        xWidget<XLordHead>("LordIcon").UpdateLordIcon();
        UpdateFigures();
    }

    protected override void OnStart()
    {
        base.OnStart();
        var store = GlobalManager.main_actor!.GetPropController();
        foreach (var path in (ReadOnlySpan<string>)["lord.lv", "lord.head"])
            store.SetPropertyChangeEventListener(path, this, _ => UpdateUI());
        foreach (var path in (ReadOnlySpan<string>)["lord.exp", "lord.sword", "user_info.score.D"])
            store.SetPropertyChangeEventListener(path, this, _ => UpdateFigures());
        // Some pages have a button of their own for that.
        FindWidget<Button>("add").SetListener(UIStoredValueNew.Show);
        UpdateUI();
    }

    private void UpdateFigures()
    {
        Object.SetText("label_name", Markup.Escape(Lord.name));
        Object.SetText("icon_power/combatPower", NumberFormat.Grouped(Lord.sword));
        Object.SetText("diamond/combatPower", NumberFormat.Grouped(Lord.diamond));
        if (Lord.maxExp > 0)
            xWidget<ProgressBar>("progress").Value =
                Math.Clamp((float)(Lord.exp - MainActorController.ExpOfLevel(Lord.level)) / Lord.maxExp, 0, 1);
    }
}
