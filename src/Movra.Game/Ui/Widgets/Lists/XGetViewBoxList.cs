namespace Movra.Game;

/// <summary>Shows received items: fills the list on its object with item boxes.</summary>
public class XGetViewBoxList : XUIBehaviour
{
    public void SetItemList(IReadOnlyList<ID_Count> item_list)
    {
        if (Object.GetComponent<XList>() is not { } list)
            return;
        list.Resize(item_list.Count);
        for (var i = 0; i < item_list.Count; i++)
        {
            if (list[i].Object.GetComponentInChildren<XViewBox>() is not { } box)
                continue;
            box.showCount = true;
            box.SetItem(item_list[i].id, item_list[i].count);
        }
    }
}
