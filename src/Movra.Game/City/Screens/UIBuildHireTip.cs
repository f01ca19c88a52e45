/*
 * Offers or reports on the second build queue, depending on the seconds that it has left. OnStart
 * registers Draw for changes at the bag's path, and Draw hands over to ShowHired or ShowOffer.
 * Both reuse one button, which gets its look and action from SetButton. Accepting an offer leads
 * to UseItem, whose callback closes the window.
 */
namespace Movra.Game;

/// <summary>Lets the player hire a second builder, or shows how much longer the hired one stays.</summary>
public class UIBuildHireTip : PlayerScreen
{
    private const string HireItem = "BUILD_HIRE";
    private const int SecondQueue = 2;
    private const int UseOwnedItem = 1;
    private const int BuyItem = 2;

    public static void Show() => UIMgr.instance.ShowUI("BuildHireTipUI", new JsonTree());

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        // Register the button as the guides' target, even if another screen has registered a target of the same name.
        GuideActionManager.ForceAddClickRect("btn_UseItem", xSubObject("UseItem"));
        GlobalManager.instance.guideMgr?.TriggerGuide("EnterView", "UseItemUI");
    }

    /// <param name="type">1 to use an item that the player owns, 2 to buy the item with diamonds.</param>
    public void UseItem(int type) => City.BuySecondQueue(HireItem, 1, type, _ =>
    {
        // The message and the closing wait for the request's callback; the click itself doesn't
        // close the window.
        UIMgr.instance.ShowMessage(Localization.Get("buildQueue_tips3"));
        CloseUI();
    });

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(Draw, BagPath);
    }

    protected override void Draw()
    {
        if (ConfigManager.GetConfig("item", HireItem) is not { } item)
        {
            Log.Error("item == null, id=" + HireItem);
            CloseUI();
            return;
        }
        var count = Items.GetItemCount(HireItem);
        xLabel("ItemName").SetTextKey(item.GetString("name"));
        var secondsLeft = City.GetBuildQueueActiveTime(SecondQueue);
        var itemBox = xWidget<XZubViewBox>("vb");
        // The owned count is written into a clone, which keeps it out of the tree that GetConfig
        // returned.
        var shownItem = item.Clone();
        shownItem["count"] = count;
        itemBox.showCount = secondsLeft < 1;
        itemBox.SetItem(shownItem, true, true);
        xSubObject("ItemActive").SetActive(secondsLeft >= 1);
        xSubObject("NeedCount").SetActive(secondsLeft < 1);
        // Hidden on each draw, because an earlier draw may have shown the price; ShowOffer shows
        // it again only if the player owns no item.
        xSubObject("Need").SetActive(false);
        if (secondsLeft >= 1)
            ShowHired(secondsLeft);
        else
            ShowOffer(item, count);
    }

    private void ShowHired(int secondsLeft)
    {
        xLabel("ItemDesc").SetTextKey("buildQueue_tips4");
        var countdown = xWidget<XCountdown>("ItemActive");
        countdown.before_string = Localization.NameValue(Localization.Get("word_validityPeriod"), "");
        // CloseUI is passed as the action for the countdown's end, so an expired hire isn't left
        // on display.
        countdown.StartCountdown(secondsLeft, XCountdown.GetModeBySeconds(secondsLeft), CloseUI);
        SetButton("btn_lvse", "castle_construction", () =>
        {
            if (City.GetIdleBuildingQueue() > 0)
                City.CheckCanUpgradeBuild();
            CloseUI();
        });
        // While the second queue is building, the button is hidden, as there is no free hired
        // builder to send.
        xSubObject("UseItem").SetActive(!City.BuildOnUpgrade(City.GetBuildQueueData(SecondQueue)));
    }

    private void ShowOffer(JsonTree item, int count)
    {
        xLabel("NeedCount").Text = string.Format(CultureInfo.InvariantCulture,
            Localization.Get("mail_function_363"), 1);
        xLabel("ItemDesc").SetTextKey(item.GetString("describe"));
        xSubObject("UseItem").SetActive(true);
        // An owned item is used before diamonds are offered: with a count of 1 the method returns
        // here and no price is shown.
        if (count >= 1)
        {
            SetButton("btn_lvse", "Maincity_6", () => UseItem(UseOwnedItem));
            return;
        }
        // The price is 0 if the item has no sell price entry.
        var price = EquipController.GetItemSellPrice(HireItem)?.GetInt("D_purchase") ?? 0;
        xSubObject("Need").SetActive(true);
        SetText("NeedResCount", price);
        SetButton("btn_chengse", "teleport_function_17", () => Player.Need<ZubShopController>().UseDiamond(
            price, () => UseItem(BuyItem), null, ZubShopController.EUseDiamondTipFlag.BUY_ITEM_BOX, true, true));
    }

    /// <summary>
    /// Sets sprite, action and text together, because the button is shared: a redraw can turn "buy"
    /// into "use", and anything left out would keep its earlier state.
    /// </summary>
    private void SetButton(string sprite, string text, Action action)
    {
        var button = FindWidget<Button>("UseItem");
        button.SetButtonSpriteName(sprite);
        button.SetListener(action);
        xLabel("BtnLbl").SetTextKey(text);
    }
}
