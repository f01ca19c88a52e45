/*
 * Show packs the piece, the numbers and the callback into the dialog's arguments, and Draw reads
 * them back to set up the selector and the confirm button.
 */
namespace Movra.Game;

/// <summary>
/// Lets the player choose how many pieces of a stack to consume, and passes the number to the callback as "count".
/// </summary>
public class UISelectEquipToEnhance : HeroDialog
{
    public static void Show(JsonTree equip, int selectedCount, int count, UIEventCallback? cb) =>
        UIMgr.instance.ShowUI("SelectEquipToEnhanceUI",
            JsonTree.Create("equip", equip, "select", selectedCount, "count", count, "cb", cb));

    protected override void Draw()
    {
        var (piece, count) = (Args.GetSubJsonTree("equip")!, Args.GetInt("count"));
        var selector = xWidget<XNumSelectProcessBar>("NumSelectBar");
        Items.SetEquipItemCfg(piece);
        xWidget<XZubViewBox>("vb").SetItem(piece);
        SetText("itemName", Text(piece.GetString("name")));
        SetText("gain/num", Localization.NameValue(Text("Hero_inten_equi8").TrimEnd(), Items.GetEquipTotalExp(piece)));
        SetText("Count", $"/{count:N0}");
        // The first call passes the stack size and the format, the second the starting number,
        // which is at least 1: a selection of 0 starts at 1, one of 4 at 4.
        selector.SetNum(count, XNumSelectProcessBar.NumDisplayFormat.Num);
        selector.SetNum(Math.Max(1, Args.GetInt("select")));
        OnTap("use", () =>
        {
            // The dialog closes before the optional callback runs.
            CloseUI();
            Args.GetUIEventCallback("cb")?.Invoke(JsonTree.Create("count", selector.curNum));
        });
    }
}
