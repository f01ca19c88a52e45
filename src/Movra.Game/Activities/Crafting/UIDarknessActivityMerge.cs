namespace Movra.Game;

/// <summary>Lets the player choose how many of a bait to craft, and crafts them.</summary>
public class UIDarknessActivityMerge : EventScreen
{
    private const int max = 99;

    private string mItemid = "";

    private int cur => Math.Max(1, xWidget<XNumSelectProcessBar>("NumSelectBar").curNum);

    private List<ID_Count> RequiredMaterials =>
        JsonTree.ToID_CountArray(Table("item_compose", mItemid))
            .ConvertAll(need => new ID_Count(need.id, need.count * cur));

    public static void Show(string itemid) => Open("DarknessActivityMergeUI", "itemid", itemid);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        mItemid = e.ps.GetString("itemid");
        Object.SetUpCountSelector().SetUpWithMinimumOne(max, 1, UpdateUI);
        OnTap("btn_merge", () =>
        {
            if (RequiredMaterials.TrueForAll(static need => Items.GetItemCount(need.id) >= need.count))
                Activities.RequestCompose(mItemid, cur, WhileOpen(_ => UpdateUI()));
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
        xSubObject("item3").ShowItem(new ID_Count(mItemid, Items.GetItemCount(mItemid)));
        SetText("item_name3", ItemName(mItemid));
        List("materials")
            .Fill(RequiredMaterials, static (box, need) => box.ShowRequiredItem(need, Items.GetItemCount(need.id)));
    }
}
