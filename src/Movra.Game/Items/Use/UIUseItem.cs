/*
 * Asks the player to confirm the use of an item and tells the caller how it is paid for. OnShow
 * stores the request, and ShowPrice compares it with the bag to set m_need_diamond, which decides
 * the look of the button and the path OnUse takes. Both paths end in Confirm, which calls back and
 * closes. The items themselves aren't used up here; that is left to the callback.
 */
namespace Movra.Game;

/// <summary>
/// Asks whether to use the required number of an item. If the player has too few, the missing ones are paid for with
/// diamonds.
/// </summary>
public class UIUseItem : XUI
{
    private const string Screen = "UseItemUI";
    private const int UseOwnItems = 1;
    private const int PayDiamonds = 2;

    private string m_item_id = "";
    private int m_need_count;
    /// <summary>
    /// Kept in step with the bag by ShowPrice. Zero means either that nothing is missing or that
    /// the item has no price.
    /// </summary>
    private int m_need_diamond;
    private UIEventCallback? m_cb;

    public UIUseItem() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    private static SceneObject Player => GlobalManager.main_actor!;

    /// <summary>
    /// Counted afresh on each read, so OnUse sees the bag as it is at the click.
    /// </summary>
    private int Owned => Player.GetZubItemController().GetItemCount(m_item_id);

    /// <param name="cb">Called with "type": 1 if the player has enough items, 2 if diamonds pay for the missing
    /// ones.</param>
    /// <param name="active_sec">Seconds for which the item can still be used; 0 for no limit.</param>
    public static void Show(string item_id, int need_count, UIEventCallback cb, int active_sec) =>
        UIMgr.instance.ShowUI(Screen,
            JsonTree.Create("item_id", item_id, "need_count", need_count, "cb", cb, "active_sec", active_sec));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        (m_item_id, m_need_count, m_cb) =
            (e.ps.GetString("item_id"), e.ps.GetInt("need_count"), e.ps.GetUIEventCallback("cb"));
        // An unknown id is logged and the screen closes before any label is filled.
        if (ConfigManager.GetConfig("item", m_item_id) is not { } row)
        {
            Log.Error("item == null, id=" + m_item_id);
            CloseUI();
            return;
        }
        xLabel("ItemName").SetTextKey(row.GetString("name"));
        xLabel("ItemDesc").SetTextKey(row.GetString("describe"));
        // Replace touches only "{0}", so other braces in the translated text can't cause a format
        // error.
        xLabel("NeedCount").Text = Localization.Get("prison_71").Replace("{0}", $"{m_need_count}",
            StringComparison.Ordinal);
        ShowPrice();
        ShowCountdown(e.ps.GetInt("active_sec"));
        GuideActionManager.ForceAddClickRect("btn_UseItem", xSubObject("BtnInfo/UseItem"));
        GlobalManager.instance.guideMgr?.TriggerGuide("EnterView", Screen);
    }

    protected override void OnStart()
    {
        base.OnStart();
        xButton("BtnInfo/UseItem").SetListener(OnUse);
        // If the bag changes while the screen is open, the price must follow, or OnUse would
        // charge for items that have since arrived.
        Player.GetPropController().SetPropertyChangeEventListenerNextFrameOnce(
            "bagView.item_list", "price", this, _ => ShowPrice());
    }

    /// <summary>Updates the price of the missing items.</summary>
    private void ShowPrice()
    {
        var missing = Math.Max(0, m_need_count - Owned);
        // With 5 needed, 3 owned and a price of 10, 2 are missing and the cost is 20. An item
        // without a price costs 0 however many are missing; the button then looks like plain use,
        // and OnUse reports the shortage.
        m_need_diamond = missing * (EquipController.GetItemSellPrice(m_item_id)?.GetInt("D_purchase") ?? 0);
        xWidget<XZubViewBox>("vb").SetItem(m_item_id, Owned);
        xLabel("BtnLbl").SetTextKey(m_need_diamond > 0 ? "teleport_function_17" : "teleport_function_16");
        xSubObject("Need").SetActive(m_need_diamond > 0);
        xLabel("NeedResCount").Text = $"{m_need_diamond:N0}";
        xButton("BtnInfo/UseItem").SetButtonSpriteName(m_need_diamond > 0 ? "btn_chengse" : "btn_lvse");
    }

    private void ShowCountdown(int seconds)
    {
        var countdown = xWidget<XCountdown>("ItemActive");
        countdown.Object.SetActive(seconds >= 1);
        // Stopping matters if the screen was shown before with a limit, since that countdown would
        // still end in CloseUI.
        if (seconds < 1)
        {
            countdown.StopCountDown();
            return;
        }
        countdown.before_string = Localization.NameValue(Localization.Get("word_validityPeriod"), "\n");
        // When the time runs out, the screen closes without calling m_cb.
        countdown.StartCountdown(seconds, CloseUI);
    }

    private void OnUse()
    {
        // The order counts: only once the items are known to be too few does a cost below 1 mean
        // that they can't be bought. In the last case Confirm is handed to UseDiamond as a
        // callback and isn't called directly.
        if (Owned >= m_need_count)
            Confirm(UseOwnItems);
        else if (m_need_diamond < 1)
            UIMgr.instance.ShowMessage(Shortage.GetNotEnoughMessage(m_item_id));
        else
            Player.Need<ZubShopController>().UseDiamond(
                m_need_diamond, () => Confirm(PayDiamonds), null, ZubShopController.EUseDiamondTipFlag.BUY_ITEM_BOX,
                true, true);
    }

    private void Confirm(int paymentType)
    {
        m_cb?.Invoke(JsonTree.Create("type", paymentType));
        CloseUI();
    }
}
