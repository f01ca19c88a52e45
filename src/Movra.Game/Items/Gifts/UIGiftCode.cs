namespace Movra.Game;

/// <summary>Takes a gift code and shows what it brings.</summary>
public class UIGiftCode : XUI
{
    public UIGiftCode() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    private static PropController Store => GlobalManager.main_actor!.GetPropController();

    private TextInput Code => xWidget<TextInput>("ExchangeInpute1");

    public static void Show() => UIMgr.instance.ShowUI("GiftCodeUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Code.Text = "";
        Code.Focus();
    }

    protected override void OnStart()
    {
        base.OnStart();
        xButton("ExchangeBtn1").SetListener(Send);
        Code.Submitted = _ => Send();
    }

    private void Send()
    {
        if (Code.Text.Length == 0)
        {
            UIMgr.instance.ShowMessage("mail_needs_text");
            return;
        }
        // The store has the new amounts before the reply comes here.
        var before = Store.GetSubJsonTree("user_info.score")?.Clone() ?? new JsonTree();
        GlobalManager.main_actor!.GetZubActivityController().ActivateSerialNumber(0, Code.Text, reply =>
        {
            CloseUI();
            var gains = GainsOf(reply, before);
            if (!gains.IsEmpty)
                UITaskReward.Show(gains, null, 0, 0, UITaskReward.FlowType.ToMainUI, Vector3.Zero, null, null, 0);
        });
    }

    /// <summary>What a reply adds to the amounts that there were.</summary>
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
