namespace Movra.Game;

/// <summary>Shows a pack with the names of the two channels that sell it.</summary>
public class UISelectPayGeneral : PayChoiceScreen
{
    /// <summary>Shows the packs one after the other, each for a second.</summary>
    public override IEnumerator Test()
    {
        foreach (var id in ConfigManager.Table("recharge").GetKeys())
        {
            ShowDetail(JsonTree.Create("recharge_id", id));
            yield return Wait.Seconds(1);
        }
    }

    protected override void Draw()
    {
        xLabel("Google").SetTextKey(PayModeSelectBridge.Options.GetString("google_pay_name", "Google"));
        xLabel("GToken").SetTextKey(PayModeSelectBridge.Options.GetString("gtoken_pay_name", "GToken"));
        ShowDetail(Args.GetSubJsonTree("sku") ?? JsonTree.Empty);
    }
}
