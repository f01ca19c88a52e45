namespace Movra.Game;

/// <summary>
/// Asks the player to confirm using a single item, such as the one that resets the lord's talents. If the player has
/// none, offers to buy one.
/// </summary>
[RequiresChild("needResIcon/SellPrice", typeof(Label))]
public class UIResetLordGenius : PlayerScreen
{
    private string itemId => Args.GetString("itemId");

    private string actionType => Args.GetString("type");

    /// <param name="actionType">What the button does if <paramref name="cb"/> is null: "" resets the lord's talents,
    /// "TRANSFER_RANDOM" moves the castle, "FIRE_SAND" puts out the fire at the wall, and any other value opens the
    /// screen for entering a new name.</param>
    /// <param name="cb">Called instead when the player clicks the button.</param>
    public static void Show(string itemId, string actionType, StdCallbackFunc? cb) =>
        UIMgr.instance.ShowUI("ResetLordGeniusUI", JsonTree.Create("itemId", itemId, "type", actionType, "cb", cb));

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(Draw, BagPath, "lord.hallows");
        RedrawOn(CloseWhenFireIsOut, "wall_data");
        xButton("ResetBtn").SetListener(OnUse);
    }

    protected override void Draw()
    {
        var row = Items.GetItemCfg(itemId) ?? JsonTree.Empty;
        var owned = Items.GetItemCount(itemId);
        var price = EquipController.GetItemSellPrice(itemId);
        xLabel("title").SetTextKey(row.GetString("name"));
        xLabel("ItemName").SetTextKey(row.GetString("name"));
        xLabel("Desc").SetTextKey(row.GetString("describe"));
        var box = xWidget<XZubViewBox>("vb");
        box.showDiscount = true;
        box.SetItem(itemId, owned);
        xLabel("SelfResetItemNum").Text = string.Format(CultureInfo.InvariantCulture,
            Localization.Get("teleport_function_12"), NumberFormat.Grouped(owned));
        var isFree = Player.GetHallowrController().FreeItemId == itemId;
        var mustBuy = owned < 1 && price is not null && !isFree;
        xLabel("BtnName").SetTextKey(isFree ? "word_freeofcharge" : mustBuy ? "teleport_function_17" : "word_use");
        xSubObject("needResIcon").SetActive(mustBuy);
        xLabel("SellPrice").Text = $"{price?.GetInt("D_purchase"):N0}";
        xButton("ResetBtn").SetButtonSpriteName(mustBuy ? "btn_chengse" : "btn_lvse");
    }

    private void OnUse()
    {
        if (Args.GetObject("cb") is StdCallbackFunc callback)
        {
            callback();
            CloseUI();
            return;
        }
        switch (actionType)
        {
            case "":
                ResetTalents();
                break;
            case "TRANSFER_RANDOM":
                StartRoutine(Player.GetZubBuffController().CheckTip(
                    () => Player.GetWorldController().ReqRandomTransfer(itemId, _ => OnCastleMoved())));
                break;
            case "FIRE_SAND":
                Items.UseFireSandItem(1, itemId, static _ => { });
                CloseUI();
                break;
            default:
                UIStrongestUnionChangeName.Show(actionType, itemId);
                CloseUI();
                break;
        }
    }

    /// <summary>
    /// Closes the screen if it offers an item against the fire and the fire has already gone out, so that the player
    /// doesn't waste the item.
    /// </summary>
    private void CloseWhenFireIsOut()
    {
        if (actionType == "FIRE_SAND" && City.WallFireSecondsLeft <= 0)
            CloseUI();
    }

    private void ResetTalents() =>
        Player.Need<LordGeniusController>().ResetLordGenius(Items.GetItemCount(itemId) >= 1 ? "1" : "2", _ =>
        {
            CloseUI();
        });

    private void OnCastleMoved()
    {
        CloseUI();
        UIMgr.instance.ShowMessage("mail_function_269");
        if (!UIMain.inWorld)
            UICloudLoading.Show(true, static _ => UIWorldMap.Show(null));
    }
}
