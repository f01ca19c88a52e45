namespace Movra.Game;

public static class ItemListEx
{
    /// <summary>Fills a list with a box for each item. The tree holds the counts by item id.</summary>
    public static void ShowItems(this XList list, JsonTree items)
    {
        var gains = JsonTree.ToID_CountArray(items);
        list.Resize(gains.Count);
        foreach (var (i, gain) in gains.Index())
            list[i].Object.NeedInChildren<XZubViewBox>().SetItem(gain.id, gain.count, true, true);
    }
}
