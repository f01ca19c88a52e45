namespace Movra.Game;

/// <summary>Shows which items a training takes, and which it gives back, before it begins.</summary>
public class UIUseTrainSpeedUpItem : XUI
{
    private JsonTree? m_ps;

    public UIUseTrainSpeedUpItem() => modal = MODAL_TYPE.MODAL;

    /// <param name="trainItems">"id" and "num" of each item, below 0 for what is taken.</param>
    /// <param name="cb">Hears of a yes, with "checkbox_value" when it isn't to be asked again.</param>
    public static void Show(List<JsonTree>? trainItems, XUIEventCallback? cb) =>
        UIMgr.instance.ShowUI("UseTrainSpeedUpItemUI", JsonTree.Create("trainItems", trainItems, "cb", cb));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_ps = e.ps;
        xWidget<Toggle>("checkbox_bg").Value = false;
        var bag = GlobalManager.main_actor!.GetZubItemController();
        var list = xWidget<XList>("SubPanel/Items");
        list.Clear();
        foreach (var item in e.ps.GetSubJsonTreeList("trainItems"))
        {
            var (id, count) = (item.GetString("id"), item.GetInt("num"));
            if (ConfigManager.GetConfig("item", id) is not { } row)
                continue;
            var cell = list.AddElement(false)!.Object;
            cell.Need("ItemBox").Need<XZubViewBox>().SetItem(id, bag.GetItemCount(id));
            cell.Need("ItemDesc").GetComponent<Label>().SetTextKey(row.GetString("name"));
            cell.Need("AddOrSubNum").Need<Label>().Text = count < 1 ? $"[EF7865]{count}[-]" : $"[6CD14F]+{count}[-]";
        }
    }

    protected override void OnStart()
    {
        base.OnStart();
        xButton("NoBtn").SetListener(CloseUI);
        xButton("YesBtn").SetListener(() =>
        {
            CloseUI();
            (m_ps?.GetObject("cb") as XUIEventCallback)?.Callback(JsonTree.Create("checkbox_value", xWidget<Toggle>("checkbox_bg").Value));
        });
    }
}
