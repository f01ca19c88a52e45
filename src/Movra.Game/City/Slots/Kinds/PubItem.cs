namespace Movra.Game;

/// <summary>The tavern. A tap opens it at once; a bubble shows what a call could be paid with.</summary>
public sealed class PubItem : SceneItem
{
    private const int FriendCall = 1;
    private const int HeroCall = 3;

    public static bool CheckShowTip(out string icon_name)
    {
        icon_name = CanPay(HeroCall) || m_propCtrl.GetInt("lottery.free_one") >= 1 ? CostOf(HeroCall)
            : CanPay(FriendCall) ? CostOf(FriendCall)
            : "";
        return icon_name.Length > 0;
    }

    public override void OnClick3D(SceneObject obj)
    {
        if (IsBuilt)
            ShowMenuBtn();
        else
            OnB0Click();
    }

    public override void ShowMenuBtn()
    {
        PlayClickSound();
        UIPubLottery.Show();
    }

    protected override void OnStart()
    {
        base.OnStart();
        FollowData("lottery.free_one");
    }

    protected override void ShowTips() => ShowTip("free",
        CheckShowTip(out var item) ? ConfigManager.GetConfig("item", item)?.GetString("icon", item) ?? item : null,
        ShowMenuBtn);

    private static JsonTree Call(int id) => ConfigManager.GetConfig("f_hero_call", id) ?? JsonTree.Empty;

    private static string CostOf(int id) => Call(id).GetString("cost_type");

    private static bool CanPay(int id) =>
        Player.GetZubItemController().GetItemCount(CostOf(id)) >= Call(id).GetInt("cost_num");
}
