namespace Movra.Game;

/// <summary>Sells items that repair an alliance building. They cost alliance points.</summary>
public class UIUnionResourceItem : WorldScreen
{
    public const string Screen = "UnionResourceItemUI";

    private int curHp;

    private int maxHp => Args.GetInt("maxHp");

    /// <param name="cb">Called after each purchase.</param>
    public static void Show(enItemType itemType, int curHp, int maxHp, int k, int x, int y, UIEventCallback? cb) =>
        Open(Screen, "item_type", (int)itemType, "curHp", curHp, "maxHp", maxHp, "k", k, "x", x, "y", y, "cb", cb);

    [Callable]
    public void UpdateHp(int value)
    {
        curHp = value;
        SetText("MyRes/value", curHp < maxHp
            ? $"{curHp:N0}/[C83B3B]{maxHp:N0}[-]" : NumberFormat.Fraction(curHp, maxHp));
    }

    protected override void Draw()
    {
        UpdateHp(Args.GetInt("curHp"));
        List("xlist").Fill(City.GetItemListByType(Args.GetInt("item_type")), (row, item) =>
        {
            var (id, (k, x, y)) = (item.GetString("id"), Args.GetPosition());
            var box = row.GetWidget<XZubViewBox>("vb");
            box.showCount = false;
            box.SetItem(id, 0);
            row.SetText("itemName", Text(item.GetString("name")));
            row.SetText("itemDesc", $"{Text("word_durability")} +{item.GetInt("effect.build_hp"):N0}");
            row.Need("buy").SetText("Label", ConfigManager.Table("item_sell").GetInt(id + ".POINT_U"));
            row.Need("buy").SetListener(() =>
            {
                if (Check(curHp < maxHp, "msg_site_intact") && item.GetSubJsonTree("effect") is { IsEmpty: false })
                    UIWallBuyItems.ShowUI(id, curHp, maxHp, k, x, y, Args.GetUIEventCallback("cb"));
            });
        });
    }
}
