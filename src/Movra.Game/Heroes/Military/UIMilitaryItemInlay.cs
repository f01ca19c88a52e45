namespace Movra.Game;

/// <summary>Shows a military item, and whether the hero may wear it.</summary>
public class UIMilitaryItemInlay : MilitaryItemScreen
{
    public static void Show(string hero_Id, string itemId, int position) =>
        OpenFor("MilitaryItemInlayUI", hero_Id, itemId, position);

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        UIMgr.instance.OnEvent("MilitaryItemCompoundUI", nameof(Close));
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(Draw, "bagView.item_list");
    }

    protected override void Draw() =>
        ShowItem(Item.GetSubJsonTree("cp"), "word_set", CanBeWorn && OwnedCount > 0, CanBeWorn ? Green : "[C83B3B]");
}
