namespace Movra.Game;

/// <summary>Lets the player choose how many of a bait to craft, and crafts them.</summary>
public class UIDarknessActivityMerge : EventScreen
{
    private const int MaxCount = 99;

    private string _baitId = "";

    private int Count => Math.Max(1, xWidget<XNumSelectProcessBar>("NumSelectBar").curNum);

    private List<ID_Count> RequiredMaterials =>
        JsonTree.ToID_CountArray(Table("item_compose", _baitId))
            .ConvertAll(need => new ID_Count(need.id, need.count * Count));

    public static void Show(string itemid) => Open("DarknessActivityMergeUI", "itemid", itemid);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        _baitId = e.ps.GetString("itemid");
        Object.SetUpCountSelector().SetUpWithMinimumOne(MaxCount, 1, UpdateUI);
        OnTap("btn_merge", () =>
        {
            if (RequiredMaterials.TrueForAll(static need => Items.GetItemCount(need.id) >= need.count))
                Activities.RequestCompose(_baitId, Count, WhileOpen(_ => UpdateUI()));
            else
                ShowMessage("bk_tips4");
        });
        UpdateUI();
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(UpdateUI, BagPath);
    }

    private void UpdateUI()
    {
        xSubObject("item3").ShowItem(new ID_Count(_baitId, Items.GetItemCount(_baitId)));
        SetText("item_name3", ItemName(_baitId));
        List("materials")
            .Fill(RequiredMaterials, static (box, need) => box.ShowRequiredItem(need, Items.GetItemCount(need.id)));
    }
}
