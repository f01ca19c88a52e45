namespace Movra.Game;

/// <summary>Fills the list on its object, whose elements are icon boxes or <see cref="XItemCount"/>s.</summary>
public sealed class XViewboxList : XUIBehaviour
{
    /// <param name="resizeList">False keeps the number of elements, and clears those for which there is no
    /// item.</param>
    public void SetItemList(IReadOnlyList<JsonTree> items, bool resizeList) =>
        Fill<XViewBox>(items.Count, resizeList, static box => box.Clear(), (box, i) => box.SetItem(items[i]));

    /// <param name="items">Item ids and counts, alternating.</param>
    public void SetItemList(List<string> items, bool resizeList) =>
        SetItemList(JsonTree.ToID_CountArray(items), resizeList, 0);

    public void SetItemList(IReadOnlyList<ID_Count> items, bool resizeList, int columns)
    {
        if (Object.GetComponent<XList>() is { } list)
            list.m_columns = columns;
        Fill<XItemCount>(
            items.Count, resizeList, static item => item.Clear(),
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
