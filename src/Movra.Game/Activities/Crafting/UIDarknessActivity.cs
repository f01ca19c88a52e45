namespace Movra.Game;

/// <summary>
/// The nightfall event: lists the baits that summon monsters' lairs, and the materials needed to craft each bait.
/// </summary>
public class UIDarknessActivity : EventScreen
{
    private const string EventKey = "BITEFIGHT", LairKeyPrefix = "lair2_";

    public static void Show() => UIMgr.instance.ShowUI("DarknessActivityUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Object.ShowBanner("darkness");
        var period = new ActivityData(EventKey,
            Store.GetSubJsonTree("activityCalendar.data." + EventKey) ?? JsonTree.Empty).FirstPeriod;
        Object.StartCountdown("clock", period.GetInt("startTime") <= Now ? period.GetInt("endTime") - Now : 0);
        UpdateUI();
    }

    protected override void OnStart()
    {
        base.OnStart();
        Store.SetPropertyChangeEventListenerNextFrameOnce("bagView.item_list", nameof(UpdateUI), this, _ => UpdateUI());
    }

    private void UpdateUI() => List("ScrollView/list").Fill(Table("item_compose").SubTrees(), (cell, recipe) =>
    {
        var product = recipe.Key;
        var materials = JsonTree.ToID_CountArray(recipe.Row);
        var owned = Items.GetItemCount(product);
        var craftable = materials.Min(static need => Items.GetItemCount(need.id) / need.count);
        cell.Need("item3").ShowRequiredItem(new ID_Count(product, 1), craftable);
        cell.SetText("item_name3", ItemName(product));
        var level = Table("item", product).GetInt("lair_lv");
        cell.SetText("lair",
            Text("darkness_lair", level, $"{Table("kelda_lair", LairKeyPrefix + level).GetInt("power"):N0}"));
        cell.SetText("existing_count", NameValue("hero_shop_tips6", owned));
        cell.List("materials")
            .Fill(materials, static (box, need) => box.ShowRequiredItem(need, Items.GetItemCount(need.id)));
        cell.OnTap("btn_merge", () => UIDarknessActivityMerge.Show(product));
        cell.ShowActionButton(
            "btn_use", "btn_chengse", Text("darkness_call"),
            owned > 0 ? () => Activities.RequestCallActivityLair(product, WhileOpen(_ => UpdateUI())) : null);
    });
}
