namespace Movra.Game;

/// <summary>Asks how much of one item to convert into another.</summary>
public class UIItemsTrans : LordScreen
{
    private int transNum;
    private int relationalNum;
    private UIEventCallback? cb;

    private XNumSelectProcessBar _bar = null!;

    /// <param name="item1">The sprite of the item to convert.</param>
    /// <param name="item2">The sprite of the result.</param>
    /// <param name="transNum">The highest amount that the player can select.</param>
    /// <param name="rela">How much of the result the player gets for one unit.</param>
    /// <param name="cb">Called with the selected amount as "useNum".</param>
    public static void ShowUI(string item1, string item2, int transNum, int rela, string des, UIEventCallback? cb) =>
        Open("ItemsTransUI", "item1", item1, "item2", item2, "transNum", transNum, "rela", rela, "des", des, "cb", cb);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        (transNum, relationalNum, cb) = (e.ps.GetInt("transNum"), e.ps.GetInt("rela"), e.ps.GetUIEventCallback("cb"));
        SetSprite("Item1", e.ps.GetString("item1"));
        SetSprite("Item2", e.ps.GetString("item2"));
        SetText("tf_des", e.ps.GetString("des"));
        _bar.SetUpWithMinimumOne(transNum, transNum, OnAmount);
    }

    protected override void OnStart()
    {
        base.OnStart();
        _bar = Object.SetUpCountSelector();
        OnTap("use", () =>
        {
            if (_bar.curNum == 0)
            {
                ShowMessage("formation_noSelectN");
                return;
            }
            cb?.Invoke(JsonTree.Create("useNum", _bar.curNum));
            CloseUI();
        });
    }

    private void OnAmount()
    {
        SetText("item1_value", $"{_bar.curNum} / {transNum}");
        SetText("item2_value", $"{_bar.curNum * relationalNum}");
    }
}
