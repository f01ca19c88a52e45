namespace Movra.Game;

/// <summary>Fills the list on its object, whose elements are icon boxes or <see cref="XItemCount"/>s.</summary>
public sealed class XViewboxList : XUIBehaviour
{
    /// <param name="resize_list_size">False keeps the number of elements, and clears those for which there is no
    /// item.</param>
    public void SetItemList(IReadOnlyList<JsonTree> items, bool resize_list_size) =>
        Fill<XViewBox>(items.Count, resize_list_size, static box => box.Clear(), (box, i) => box.SetItem(items[i]));

    /// <param name="items">Item ids and counts, alternating.</param>
    public void SetItemList(List<string> items, bool resize_list_size) =>
        SetItemList(JsonTree.ToID_CountArray(items), resize_list_size, 0);

    public void SetItemList(IReadOnlyList<ID_Count> items, bool resize_list_size, int columns)
    {
        if (Object.GetComponent<XList>() is { } list)
            list.m_columns = columns;
        Fill<XItemCount>(
            items.Count, resize_list_size, static item => item.Clear(),
            (item, i) => item.SetItemCount(items[i].id, items[i].count));
    }

    private void Fill<T>(int count, bool resize, Action<T> clear, Action<T, int> fill) where T : XUIBehaviour
    {
        try
        {
            if (Object.GetComponent<XList>() is not { } list)
                return;
            if (resize)
                list.Resize(count);
            for (var i = 0; i < list.count; i++)
            {
                if (list[i].Object.GetComponentInChildren<T>() is not { } element)
                    continue;
                if (i < count)
                    fill(element, i);
                else
                    clear(element);
            }
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e, null, true, false);
        }
    }
}
