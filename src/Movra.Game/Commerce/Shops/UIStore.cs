using static Movra.Game.ShopViews;

namespace Movra.Game;

/// <summary>
/// A simpler version of the shop, with only the catalogue and the daily deals. Daily deals are bought without
/// confirmation, and only free refreshes are possible.
/// </summary>
public class UIStore : ShopScreen
{
    private const string Feature = "DIAMOND", DealsTab = "PreferentialBtn";
    private const int FreeRefreshes = 5;

    private UIToggleEx toggle => xWidget<UIToggleEx>("Toggle");

    public static void Show(string tab_name)
    {
        if (Features.CheckFeatureIsUnlock(Feature))
            UIMgr.instance.ShowUI("StoreUI", JsonTree.Create("tab_name", tab_name));
        else
            ShowMessage(Text("Maincity_259", Text("word_lordGrade1"), Features.GetFeatureUnlockLordLevel(Feature)));
    }

    public void UpdateUI()
    {
        var tab = toggle.currentTab!.Name;
        SetActive("CommonList", tab != DealsTab);
        SetActive("PreferentialList", tab == DealsTab);
        SetActive("ShowInfo", tab == DealsTab);
        UpdatePossessions();
        if (tab == DealsTab)
            Shop.DailyDealView(WhileOpen(ShowDeals));
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(UpdatePossessions, "user_info.score", BagPath);
        toggle.SetListener(() =>
        {
            UpdateUI();
            xWidget<ScrollView>("CommonList").ResetPosition();
        });
        OnTap("ShowResInfo/AddBtn", UIStoredValueNew.Show);
        OnTap("ShowItem/AddBtn", UIStoredValueNew.Show);
        xSubObject("ShowItem/CoinIcon").SetListener(static () => UITip.ShowZubItemTip("FS3", false));
        OnTap("RefreshBtn", () => Shop.DailyDealRefresh(_ => UpdateUI()));
    }

    private void UpdatePossessions()
    {
        SetText("ShowResInfo/num", NumberFormat.Grouped(Diamonds));
        SetText("ShowItem/num", Items.GetItemCount("FS3"));
        if (toggle.currentTab!.Name is var tab && tab != DealsTab)
            ShopCell.ShowCatalogue(xWidget<XList>("CommonList"), tab, UpdateUI);
    }

    protected override void Draw()
    {
        var requestedTab = Args.GetString("tab_name");
        toggle.SetTab(
            toggle.Object.FindSubObject(requestedTab) != null ? requestedTab : toggle.currentTab?.Name
            ?? toggle.GetFirstTabName());
    }

    private void ShowDeals(JsonTree reply)
    {
        DailyDeal.Show(xWidget<XList>("PreferentialList"), reply,
            static ratio => Text("Sdaytask_tips11", MathF.Round((1 - ratio) * 100, 2)), deal => deal.Buy(UpdateUI));
        var button = xButton("RefreshBtn");
        var freeLeft = FreeRefreshes - reply.GetInt("free_reset");
        button.SetText($"{Text("word_refresh")} ({freeLeft})");
        button.Enabled = freeLeft > 0;
        Object.CountDown("time", SecondsUntil(reply.GetInt("next_ref_time")), UpdateUI);
    }
}
