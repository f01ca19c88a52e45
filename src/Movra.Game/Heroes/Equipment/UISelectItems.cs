namespace Movra.Game;

/// <summary>
/// Chooses how many of a material are fed, and hands its arguments back with "itemSelectNums" changed.
/// </summary>
public class UISelectItems : HeroDialog
{
    /// <param name="data">"itemId", "itemMaxNums", "itemSelectNums", the "TotalExp" of one, and "cb".</param>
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
