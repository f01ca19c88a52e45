namespace Movra.Game;

public partial class XDropList
{
    /// <summary>Fills the list with a row for each item.</summary>
    /// <param name="updateCb">Called to fill each row.</param>
    /// <param name="selectCb">Called with the selected row: at once for the default row, then for each row that is
    /// clicked.</param>
    public void SetInfo<T>(IReadOnlyList<T> dataList, XCallbackFunc updateCb, XCallbackFunc selectCb)
    {
        if (dropList is not { } list)
            return;
        list.Resize(dataList.Count);
        for (var i = 0; i < dataList.Count; i++)
        {
            var row = JsonTree.Create("cell", list[i].Object, "data", dataList[i]);
            if (i == defaultIndex)
                Choose(row);
            updateCb(row);
            list[i].Object.SetListener(() =>
            {
                Choose(row);
                dropSp!.SetActive(false);
            });
        }

        void Choose(JsonTree row)
        {
            selectItem = row;
            selectCb(row);
        }
    }
}
