namespace Movra.Game;

/// <summary>Shows an item in a box named "vb" and its count in a label named "value".</summary>
public sealed class XItemCount : XUIBehaviour
{
    public void SetItemCount(string itemID, int count)
    {
        if (ConfigManager.GetConfig("item", itemID) is null)
        {
            Log.Error("cannot found the item config, itemID:" + itemID);
            return;
        }
        FindWidget<XViewBox>("vb")?.SetItem(itemID, count);
        SetCount(count);
    }

    public void SetCount(int count) => SetValue($" X {count}");

    public void Clear()
    {
        FindWidget<XViewBox>("vb")?.Clear();
        SetValue("");
    }

    private void SetValue(string text)
    {
        if (FindWidget<Label>("value") is { } label)
            label.Text = text;
    }
}
