namespace Movra.Game;

/// <summary>
/// Asks for confirmation before an instant training: lists the items it uses and those it gives back.
/// </summary>
public class UIUseTrainSpeedUpItem : PlayerScreen
{
    public UIUseTrainSpeedUpItem() => modal = MODAL_TYPE.MODAL;

    /// <param name="trainItems">Each item's "id" and "num"; "num" is negative for items that are used.</param>
    /// <param name="cb">Called when the player agrees. "checkbox_value" is true if the player doesn't want to be asked
    /// again.</param>
    public static void Show(List<JsonTree>? trainItems, XUIEventCallback? cb) =>
        UIMgr.instance.ShowUI("UseTrainSpeedUpItemUI", JsonTree.Create("trainItems", trainItems, "cb", cb));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        xWidget<Toggle>("checkbox_bg").Value = false;
    }

    protected override void Draw()
    {
        var list = xWidget<XList>("SubPanel/Items");
        list.Clear();
        foreach (var item in Args.GetSubJsonTreeList("trainItems"))
        {
            var (id, count) = (item.GetString("id"), item.GetInt("num"));
            if (ConfigManager.GetConfig("item", id) is not { } row)
                continue;
            var cell = list.AddElement(false)!.Object;
            cell.Need("ItemBox").Need<XZubViewBox>().SetItem(id, Items.GetItemCount(id));
            cell.Need("ItemDesc").GetComponent<Label>().SetTextKey(row.GetString("name"));
            cell.Need("AddOrSubNum").Need<Label>().Text = count < 1 ? $"[EF7865]{count}[-]" : $"[6CD14F]+{count:N0}[-]";
        }
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(Draw, BagPath);
        xButton("NoBtn").SetListener(CloseUI);
        xButton("YesBtn").SetListener(() =>
        {
            CloseUI();
            (Args.GetObject("cb") as XUIEventCallback)?.Callback(
                JsonTree.Create("checkbox_value", xWidget<Toggle>("checkbox_bg").Value));
        });
    }
}
