namespace Movra.Game;

/// <summary>Purchases that the game server delivers. The goods go to the bag, which hears the same notice.</summary>
public class ZubPayController : PayController
{
    private const string BoughtDiamondsTask = "19";

    protected override void OnStart()
    {
        base.OnStart();
        Object.GetComponent<ZubMsgDispatch>()!.RegisterHandler(ZubMsgNo.ACK_SYS_NOTICE_PAY, this, OnPayNotice);
    }

    private void OnPayNotice(XEvent e)
    {
        if (JsonTree.Parse(e.ps.GetString("msg")) is not { IsEmpty: false } notice)
            return;
        var store = Object.GetPropController()!;
        foreach (var key in (ReadOnlySpan<string>)["vip_lv", "vip_time", "vip_score"])
            store.SetInt("user_info." + key, notice.GetInt(key));
        store.SetInt("svip_lv", notice.GetInt("svip_lv"));
        Object.GetZubPropController()!.SyncDiamond(notice.GetInt("info.money.D"));
        if (store.GetInt("first_pay_gift", -1) == -1)
            store.SetInt("first_pay_gift", 0);
        if (ConfigManager.GetConfig("payment_pc_h5", notice.GetString("info.id")) is { } pack)
            Object.GetZubActivityController()!.UpdateThemeActivityProgress(BoughtDiamondsTask, pack.GetInt("diamond"));
    }
}
