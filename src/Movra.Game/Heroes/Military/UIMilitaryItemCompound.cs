namespace Movra.Game;

/// <summary>Crafts a military item from its ingredients. A tap on an ingredient shows how to get it.</summary>
public class UIMilitaryItemCompound : MilitaryItemScreen
{
    public static void Show(string hero_Id, string itemId, int position) =>
        OpenFor("MilitaryItemCompoundUI", hero_Id, itemId, position);

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        UIMgr.instance.OnEvent("MilitaryItemInlayUI", nameof(Close));
        UIMgr.instance.OnEvent("MilitaryItemCompoundUI1", nameof(Close));
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(Draw, "bagView.item_list");
        OnTap("CompoundBtn", () => Heroes.MilitaryCombine(itemId, 1, static _ => ShowMessage("word_successfulS")));
    }

    protected override void Draw() => ShowOrigin();

    protected override void UpdataCommpoundContent()
    {
        var recipe = GetIngredients(itemId) ?? JsonTree.Empty;
        var gold = Row("hero_mr", itemId).GetInt("need_gold");
        xWidget<XZubViewBox>("ParentVb").SetSuitPart(itemId, 1, 0);
        List("CommpoundContent/list").Fill(recipe.GetKeys(), (cell, id) =>
        {
            var box = cell.GetWidget<XZubViewBox>("vb");
            box.showTip = false;
            box.SetSuitPart(id, recipe.GetInt(id), Items.GetItemCount(id));
            box.Object.SetListener(() =>
                OpenFor(GetIngredients(id) is null ? "MilitaryItemCompoundUI1" : "MilitaryItemCompoundUI", hero_Id,
                    id, position));
        });
        SetText("ConsumeNum", gold);
        xButton("CompoundBtn").SetEnabled(
            City.SelfRes.GetInt64("G") >= gold
                && recipe.GetKeys().TrueForAll(id => Items.GetItemCount(id) >= recipe.GetInt(id)));
    }
}
