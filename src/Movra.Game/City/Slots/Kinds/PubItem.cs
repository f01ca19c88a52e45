namespace Movra.Game;

/// <summary>
/// The tavern, where the player draws heroes. A bubble appears when a draw is free or affordable, and shows the item
/// that the draw normally costs.
/// </summary>
public sealed class PubItem : SceneItem
{
    private const int FriendDraw = 1;
    private const int HeroDraw = 3;

    /// <summary>Whether a hero draw is free or affordable.</summary>
    public static bool CheckShowTip(out string costItem)
    {
        costItem = CanPay(HeroDraw) || m_propCtrl.GetInt("lottery.free_one") >= 1 ? GetCostItem(HeroDraw)
            : CanPay(FriendDraw) ? GetCostItem(FriendDraw)
            : "";
        return costItem.Length > 0;
    }

    public override void OnClick3D(SceneObject obj)
    {
        if (IsBuilt)
            ShowMenuBtn();
        else
            OnB0Click();
    }

    /// <summary>Opens the tavern's screen.</summary>
    public override void ShowMenuBtn()
    {
        PlayClickSound();
        UIPubLottery.Show();
    }

    protected override void OnStart()
    {
        base.OnStart();
        RefreshOnData("lottery.free_one");
    }

    protected override void ShowTips() => ShowTip("free",
        CheckShowTip(out var item) ? ConfigManager.GetConfig("item", item)?.GetString("icon", item) ?? item : null,
        ShowMenuBtn);

    private static JsonTree GetDrawRow(int id) => ConfigManager.GetConfig("f_hero_call", id) ?? JsonTree.Empty;

    private static string GetCostItem(int id) => GetDrawRow(id).GetString("cost_type");

    private static bool CanPay(int id) =>
        Player.GetZubItemController().GetItemCount(GetCostItem(id)) >= GetDrawRow(id).GetInt("cost_num");
}
