namespace Movra.Game;

/// <summary>Shows a soul stone that the player has selected, and lets him change how many to decompose.</summary>
public class XDecomposeItemCell : XUIBehaviour
{
    private string m_item_id = "";
    private int m_count;
    private int m_max;

    private TextInput CountInput => xWidget<TextInput>("nums");

    public void SetItemId(string id, int count)
    {
        if (XItemIcon.FindItemRow(id, nameof(XDecomposeItemCell)) is null)
            return;
        (m_item_id, m_count, m_max) = (id, count, GlobalManager.main_actor!.GetZubItemController().GetItemCount(id));
        xWidget<XItemIcon>("item_icon").SetItemId(id);
        Object.SetText("name", ItemTable.ItemName(id));
        UpdateInputNums();
    }

    protected override void OnStart()
    {
        base.OnStart();
        Object.OnTap("Add", () => SetCount(m_count + 1));
        Object.OnTap("Reduce", () => SetCount(m_count - 1));
        Object.OnTap("FireBtn", () => ReportSelection(false));
        CountInput.Handlers.Add(text =>
            SetCount(int.TryParse(text, CultureInfo.InvariantCulture, out var typed) ? typed : 0, text.Length == 0));
    }

    private void SetCount(int count, bool keepsEmptyText = false)
    {
        m_count = Math.Clamp(count, 0, m_max);
        if (!keepsEmptyText)
            UpdateInputNums();
        ReportSelection(true);
    }

    private void UpdateInputNums()
    {
        var text = m_count.ToString(CultureInfo.InvariantCulture);
        if (CountInput.Text != text)
            CountInput.Text = text;
        xButton("Add").SetEnabled(m_count < m_max);
        xButton("Reduce").SetEnabled(m_count > 0);
    }

    private void ReportSelection(bool isSelected) => GlobalManager.instance.eventService.FireEvent(
        CommonEventName.UpdateDecomposeData,
        JsonTree.Create("itemId", m_item_id, "state", isSelected, "count", m_count));
}
