/*
 * Keeps the latest reply about the packs in m_reply and draws the tab named by showType from it.
 * Draw first uses the screen's arguments as the reply, and requests a new one if they lack
 * "normal". UpdateUI replaces the reply, also after a delivery or on a new day. Subclasses draw
 * the packs in ShowOffers, whereas the diamond packs are drawn here. Closing the screen tells the
 * affected screens to update.
 */
using static Movra.Game.ShopViews;

namespace Movra.Game;

/// <summary>
/// Base class of the screens with a tab for packs and a tab for plain diamonds. Above the tabs, they show the reward
/// for the time that the player has been online.
/// </summary>
public abstract class RechargeScreen : PackScreen
{
    /// <summary>Screens that a purchase may affect, each with the method that updates the screen.</summary>
    private static readonly (string Screen, string Method)[] s_affectedScreens =
    [
        ("MysteryStoreShopUI", "UpdateResources"), ("InvestmentsInfoUI", "RefreshView"),
        ("WelfareActivityUI", "RefreshView"), ("UseLordExpItemsUI", "RefreshView"),
        ("ChurchRevivalSoldierUI", "UpdateUI"), ("TaskUI", "RefreshUI"),
        ("ImmigrationUI", "UpdateUI"),
    ];

    private JsonTree m_reply = JsonTree.Empty;

    /// <summary>The tabs: "ActivityList" has the packs, and "NormalList" the plain diamonds.</summary>
    public enum ShowType
    {
        None = 0,
        ActivityList = 1,
        NormalList = 2,
    }

    public ShowType showType { get; private set; } = ShowType.ActivityList;

    private UIToggleEx Tabs => xWidget<UIToggleEx>("ContainerBtn");

    /// <summary>
    /// Stores the reply before drawing, because ShowList reads m_reply. Passing the current
    /// showType keeps the player on the same tab.
    /// </summary>
    public override void UpdateUI() => Shop.GetStoredValueInfo(WhileOpen(reply =>
    {
        m_reply = reply;
        ShowList(showType);
    }));

    /// <summary>
    /// Draws from m_reply without a request, so switching tabs costs no round trip. None hides both
    /// lists and fills neither, and a reply without "normal" gives an empty diamond list.
    /// </summary>
    public void ShowList(ShowType type)
    {
        showType = type;
        SetActive("Offers", type == ShowType.ActivityList);
        SetActive("NormalList", type == ShowType.NormalList);
        if (type == ShowType.ActivityList)
            ShowOffers(XPackPage.GetKnownOffers(m_reply), Store.GetString("themeActivity.theme_id"));
        else if (type == ShowType.NormalList)
            ShowDiamondPacks(m_reply.GetSubJsonTree("normal")?.GetKeys() ?? []);
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        SetActive("online_reward", false);
        foreach (var (screen, method) in s_affectedScreens)
            UIMgr.instance.OnEvent(screen, method);
    }

    protected abstract void ShowOffers(List<JsonTree> offers, string theme);

    protected override void OnStart()
    {
        base.OnStart();
        Listen(ZubActivityController.NewDay, UpdateOnlineReward);
        Listen(ZubActivityController.NewDay, UpdateUI);
        Tabs.SetListener(() =>
            ShowList(Tabs.currentTab!.Name == "btn_gift" ? ShowType.ActivityList : ShowType.NormalList));
    }

    protected override void Draw()
    {
        // Must come before SetTab, because the tab listener calls ShowList, which reads m_reply.
        m_reply = Args;
        Tabs.SetTab(Args.GetString("tab", "btn_gift"));
        UpdateOnlineReward();
        // Loads the packs if the screen was opened without them.
        if (!Args.ContainsKey("normal"))
            UpdateUI();
    }

    private void UpdateOnlineReward() => xSubObject("online_reward").Need<XOnlineReward>().UpdateOnlineReward(this);

    /// <summary>
    /// Skips ids that have no row in the pack table.
    /// </summary>
    private void ShowDiamondPacks(List<string> ids) => xWidget<XList>("NormalList").Fill(
        ids.Select(static id => new Pack(id)).Where(static pack => !pack.Row.IsEmpty), static (cell, pack) =>
        {
            cell.GetComponent<Sprite>().SetSpriteName("card_" + pack.Row.GetString("tone", "blue"));
            cell.SetSprite("vessel", pack.Row.GetString("icon", "prop_gems_1"));
            cell.SetText("BuyDesc", Text("recharge_tips4", NumberFormat.Grouped(pack.Diamonds)));
            // Includes the bonus, unlike the text above: with 500 diamonds and 50 extra, the text
            // says 500 and the box 550.
            cell.FillBox("vb1", "D", pack.Diamonds + pack.BonusDiamonds);
            cell.SetActive("vb2", pack.Items.Count > 0);
            // Only the first item has a box; for a pack without items, the box is hidden.
            if (pack.Items is [var item, ..])
                cell.FillBox("vb2", item.Id, item.Count);
            cell.GetWidget<XZubViewBox>("vb3").SetIcon(VipPointsIcon, pack.VipPoints);
            cell.ExplainVipPoints("vb3");
            cell.GetWidget<Button>("BuyBtn").SetText(pack.Price);
            cell.OnTap("BuyBtn", () => Shop.BuyPack(pack.Id));
        });
}
