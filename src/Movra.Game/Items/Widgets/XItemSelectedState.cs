namespace Movra.Game;

/// <summary>
/// An item that the player can tick. The tick also changes when an event reports that the item was selected or
/// deselected elsewhere.
/// </summary>
public class XItemSelectedState : XUIBehaviour
{
    private readonly JsonTree m_data_callback = new();

    private string m_item_id = "";
    private int m_count;
    private bool m_state;
    private bool m_inited;
    private UIEventCallback? m_cb;

    /// <param name="cb">Called with "itemId", "state" and "count" at each click. The tree is reused, so it is only
    /// valid during the call.</param>
    public void SetItemId(string id, UIEventCallback? cb, bool state)
    {
        if (XItemIcon.FindItemRow(id, nameof(XItemSelectedState)) is null)
            return;
        (m_item_id, m_cb, m_state) = (id, cb, state);
        m_count = GlobalManager.main_actor!.GetZubItemController().GetItemCount(id);
        if (m_inited)
            Redraw();
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_inited = true;
        GlobalManager.instance.eventService.SetEventListener(CommonEventName.UpdateDecomposeData, this, e =>
        {
            if (e.ps.GetString("itemId") == m_item_id)
                SetTicked(e.ps.GetBool("state"));
        });
        if (m_item_id.Length > 0)
            Redraw();
    }

    private void Redraw()
    {
        var box = xWidget<XZubViewBox>("zub_viewbox_80");
        box.showTip = false;
        box.SetItem(m_item_id, m_count);
        box.Object.SetListener(() =>
        {
            SetTicked(!m_state);
            (m_data_callback["itemId"], m_data_callback["state"], m_data_callback["count"]) =
                (m_item_id, m_state, m_count);
            m_cb?.Invoke(m_data_callback);
        });
        SetTicked(m_state);
    }

    private void SetTicked(bool state)
    {
        m_state = state;
        FindChild("image_dui")?.SetActive(state);
    }
}
