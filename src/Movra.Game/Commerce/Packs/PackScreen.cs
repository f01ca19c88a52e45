namespace Movra.Game;

/// <summary>Base of the screens that list the packs on offer. They load them anew after each delivery.</summary>
public abstract class PackScreen : ShopScreen
{
    /// <summary>Leaves room for what the hero of a pack holds and wears.</summary>
    internal const float FigureScale = 0.88f;

    /// <summary>How he is turned.</summary>
    internal static readonly Vector3 Facing = new(0, 30, 0);

    [Callable]
    public abstract void UpdateUI();

    /// <summary>A store may hold a purchase of which the server hasn't heard yet.</summary>
    protected static void ResendPurchases() => UserPlatformMgr.instance.currentPayAdapter?.ReplacementOrder("");

    protected override void OnStart()
    {
        base.OnStart();
        OnDelivery(id =>
        {
            if (id.Length > 0 && new Pack(id).Family == "month")
                UIWelfareActivity.Show("MonthCardGift", force: true, JsonTree.Create("monthCardId", id));
            UpdateUI();
            UIMgr.instance.CloseUI("ShowStoredValueItemsUI");
        });
    }
}
