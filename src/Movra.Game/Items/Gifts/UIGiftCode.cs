namespace Movra.Game;

/// <summary>Lets the player redeem a gift code, and shows the rewards.</summary>
public class UIGiftCode : PlayerScreen
{
    private TextInput CodeInput => xWidget<TextInput>("ExchangeInpute1");

    public static void Show() => Open("GiftCodeUI");

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("ExchangeBtn1", RedeemCode);
        CodeInput.Submitted = _ => RedeemCode();
    }

    protected override void Draw()
    {
        CodeInput.Text = "";
        CodeInput.Focus();
    }

    private void RedeemCode()
    {
        if (CodeInput.Text.Length == 0)
        {
            ShowMessage("mail_needs_text");
            return;
        }
        // Copies the old amounts now, because the property store already contains the new ones when the callback runs.
        var oldAmounts = Store.GetSubJsonTree("user_info.score")?.Clone() ?? new JsonTree();
        Player.GetZubActivityController().ActivateSerialNumber(0, CodeInput.Text, reply =>
        {
            CloseUI();
            var gains = GetGains(reply, oldAmounts);
            if (!gains.IsEmpty)
                UITaskReward.Show(gains, null, 0, 0, UITaskReward.FlowType.ToMainUI, Vector3.Zero, null, null, 0);
        });
    }

    /// <summary>
    /// Returns the currencies and items that the player has gained. Currencies are compared with the old amounts.
    /// </summary>
    internal static JsonTree GetGains(JsonTree reply, JsonTree oldAmounts)
    {
        var gains = new JsonTree();
        var money = reply.GetSubJsonTree("money", JsonTree.Empty);
        foreach (var (id, _) in money)
            if (money.GetInt(id) - oldAmounts.GetInt(id) is > 0 and var gain)
                gains[id] = gain;
        foreach (var change in reply.GetSubJsonTreeList("syncItem"))
            if (change.GetInt("diff") is >= 0 and var diff)
                gains[change.GetString("itemId")] = diff;
        return gains;
    }
}
