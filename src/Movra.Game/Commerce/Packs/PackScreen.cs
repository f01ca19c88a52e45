namespace Movra.Game;

/// <summary>
/// Base class of the screens that list the packs on offer. They reload the packs after each delivery.
/// </summary>
public abstract class PackScreen : ShopScreen
{
    /// <summary>The scale of a pack's hero model, which leaves room for his weapon and costume.</summary>
    internal const float ModelScale = 0.88f;

    /// <summary>The rotation of a pack's hero model, in degrees.</summary>
    internal static readonly Vector3 ModelRotation = new(0, 30, 0);

    [Callable]
    public abstract void UpdateUI();

    /// <summary>Resends purchases that the game server hasn't confirmed yet.</summary>
    protected static void ResendPurchases() => UserPlatformMgr.instance.currentPayAdapter?.ReplacementOrder("");

    protected override void OnStart()
    {
        base.OnStart();
        OnDelivery(id =>
        {
            if (id.Length > 0 && new Pack(id).Type == "month")
                UIWelfareActivity.Show("MonthCardGift", force: true, JsonTree.Create("monthCardId", id));
            UpdateUI();
            UIMgr.instance.CloseUI("ShowStoredValueItemsUI");
        });
    }
}
