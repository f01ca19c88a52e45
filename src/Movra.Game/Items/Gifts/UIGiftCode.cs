namespace Movra.Game;

/// <summary>Lets the player redeem a gift code, and shows what the code has given.</summary>
public class UIGiftCode : PlayerScreen
{
    private TextInput Code => xWidget<TextInput>("ExchangeInpute1");

    public static void Show() => Open("GiftCodeUI");

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("ExchangeBtn1", Send);
        Code.Submitted = _ => Send();
    }

    protected override void Draw()
    {
        Code.Text = "";
        Code.Focus();
    }

    private void Send()
    {
        if (Code.Text.Length == 0)
        {
            ShowMessage("mail_needs_text");
            return;
        }
        // The store already holds the new amounts when the callback runs, so the old ones are copied first.
        var before = Store.GetSubJsonTree("user_info.score")?.Clone() ?? new JsonTree();
        Player.GetZubActivityController().ActivateSerialNumber(0, Code.Text, reply =>
        {
            CloseUI();
            var gains = GainsOf(reply, before);
            if (!gains.IsEmpty)
                UITaskReward.Show(gains, null, 0, 0, UITaskReward.FlowType.ToMainUI, Vector3.Zero, null, null, 0);
        });
    }

    /// <summary>Returns the currencies and items that a reply adds to the amounts before.</summary>
    internal static JsonTree GainsOf(JsonTree reply, JsonTree before)
    {
        var gains = new JsonTree();
        var money = reply.GetSubJsonTree("money", JsonTree.Empty);
        foreach (var (id, _) in money)
            if (money.GetInt(id) - before.GetInt(id) is > 0 and var gain)
                gains[id] = gain;
        foreach (var change in reply.GetSubJsonTreeList("syncItem"))
            if (change.GetInt("diff") is >= 0 and var diff)
                gains[change.GetString("itemId")] = diff;
        return gains;
    }
}
