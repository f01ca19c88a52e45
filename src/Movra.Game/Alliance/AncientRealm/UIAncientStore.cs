/*
 * Lists the rows of ancient_store in their sort order and sells them for coins. UpdateItem draws
 * one cell and sets its buy button, whose tap handler checks the lock, the period and the coins
 * before it sends the purchase. The reply redraws only the coin count and that cell, while changes
 * in the bag refresh the coin count alone.
 */
namespace Movra.Game;

/// <summary>The store that sells goods for the coins of the ancient realm.</summary>
public class UIAncientStore : RealmScreen
{
    public static void Show() => Open("AncientStoreUI");

    public override void UpdateUI()
    {
        UpdateCoinCount();
        ShowPeriod(World.GetAncientStartTime(), World.GetAncientEndTime());
        List("list").Fill(
            Table("ancient_store").SubTrees().OrderBy(static goods => goods.Row.GetInt("sort"))
                .Select(static goods => goods.Key),
            UpdateItem);
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(UpdateCoinCount, BagPath);
        OnTap("GotoForge", static () => UIForgeAllSpecialEquip.Show(4));
    }

    private void UpdateCoinCount() => SetText("label_cur_num", $"{Activities.GetAncientScore():N0}");

    private void UpdateItem(SceneObject cell, string id)
    {
        var row = Table("ancient_store", id);
        // Goods whose item is missing from the item table are skipped, and their cell is left as
        // it is.
        if (Table("item", row.GetString("item")) is not { IsEmpty: false } item)
            return;
        // With anc_num 3, the goods are locked during activity 2 and open from activity 3 on.
        var isLocked = Store.GetInt("ancientView.activity_num", 1) < row.GetInt("anc_num");
        cell.SetText("label_name",
            $"{XColorTable.ItemQualityToBBCode(item.GetInt("quality"))}{Text(item.GetString("name"))}[-]");
        cell.SetText("label_num", $"{Activities.GetAncientStoreData()?.GetInt(id) ?? 0}/{row.GetInt("limit")}");
        cell.SetText("diamon", $"{row.GetInt("cost_num"):N0}");
        cell.Need("vb").ShowItem(new ID_Count(row.GetString("item"), row.GetInt("num")));
        cell.SetActive("lock", isLocked);
        cell.GetWidget<Button>("buy_btn").SetButtonSpriteName(isLocked ? "btn_grey" : "btn_lvse");
        // The lock is the one found when the cell was drawn, but the time and the coins are read
        // on tap.
        cell.OnTap("buy_btn", () =>
        {
            if (isLocked)
                ShowMessage("ancient_store_item_tip");
            else if (Now < World.GetAncientStartTime() || Now > World.GetAncientEndTime())
                ShowMessage("world_boss_1002");
            else if (Activities.GetAncientScore() < row.GetInt("cost_num"))
                ShowMessage(Text("ship_function_6", Text("item_name_ACOIN"),
                    row.GetInt("cost_num") - Activities.GetAncientScore()));
            else
                Activities.BuyAncientStoreItem(id, 1, WhileOpen(OnBought));
        });

        void OnBought(JsonTree _)
        {
            UpdateCoinCount();
            // The cell may be gone by the time the reply arrives.
            if (cell != null)
                UpdateItem(cell, id);
        }
    }
}
