namespace Movra.Game;

/// <summary>
/// Lets the player choose how many units of a material to consume. The callback receives this dialog's arguments with
/// the chosen number as "itemSelectNums".
/// </summary>
public class UISelectItems : HeroDialog
{
    /// <param name="data">"itemId", "itemMaxNums", the initial "itemSelectNums", "TotalExp" (the experience of one
    /// unit) and the callback "cb".</param>
    public static void Show(JsonTree data) => UIMgr.instance.ShowUI("SelectItemsUI", data);

    protected override void Draw()
    {
        var id = Args.GetString("itemId");
        var max = Args.GetInt("itemMaxNums");
        var selector = xWidget<XNumSelectProcessBar>("NumSelectBar");
        if (max == 0 || id.Length == 0)
        {
            CloseUI();
            return;
        }
        xWidget<XZubViewBox>("vb").SetItem(id, max);
        SetText("itemName", Text(Row("item", id).GetString("name")));
        selector.SetNum(max, XNumSelectProcessBar.NumDisplayFormat.Num,
            () => SetText("gain/num", (long)selector.curNum * Args.GetInt("TotalExp")));
        selector.SetNum(Args.GetInt("itemSelectNums"));
        OnTap("use", () =>
        {
            if (Args.GetUIEventCallback("cb") is not { } cb)
                return;
            Args["itemSelectNums"] = selector.curNum;
            cb(Args);
            CloseUI();
        });
    }
}
