namespace Movra.Game;

// The chosen item: it moves to the top, and the panel below tells about it.
public partial class UIPacket
{
    private const string Silent = "NULL";
    private const float UseBtnSeconds = 1.5f;
    private const float UseBtnBelow = 80;

    private JsonTree? m_curSelectItem;
    private XPacketTip m_tip = null!;
    private Button m_useBtn = null!;
    private double m_useBtnHideTime;

    /// <summary>Lies behind the cells and makes the page long enough for the last of them to reach the top.</summary>
    private Widget m_room = null!;

    /// <summary>The screen moves the page, not the player.</summary>
    private bool in_adjust;

    /// <summary>Offers for a moment to use the chosen item with one click.</summary>
    public void CheckShowUseBtn(JsonTree item)
    {
        var box = item.GetBool("useable") ? XZubViewBox.s_current : null;
        m_useBtn.Object.SetActive(box != null);
        if (box == null)
            return;
        var middle = WidgetTree.Bounds(box.Object, m_scroll.Object).Center;
        m_useBtn.Transform.LocalPosition = new Vector3(middle.X, middle.Y - UseBtnBelow, 0);
        m_useBtnHideTime = Time.Now + UseBtnSeconds;
    }

    protected override void SmartUpdate()
    {
        if (Time.Now >= m_useBtnHideTime)
            m_useBtn.Object.SetActive(false);
    }

    private void BindChoice()
    {
        (m_tip, m_useBtn, m_room) = (xWidget<XPacketTip>("PacketTip"), xButton("useBtn"), xWidget<Widget>("drag"));
        m_useBtn.SetListener(UseChosen);
        xButton("tip_useBtn").SetListener(UseChosen);
        m_tip.Object.SetListener(HidePacketTip, Silent);
        m_room.Object.SetListener(HidePacketTip, Silent);
        m_scroll.Moved += () =>
        {
            if (!in_adjust)
                HidePacketTip();
        };
        m_waitInterval = 0.5f;
        StartSmartUpdate();
    }

    private void ItemClickAction(JsonTree entry, XZubViewBox box)
    {
        m_curSelectItem = entry;
        MoveToTop(box.Object);
        XZubViewBox.s_current = box;
        NextFrameOnce("packet_tip", _ => ShowPacketTip());
    }

    private void MoveToTop(SceneObject cell)
    {
        var rows = m_list.allVirtualElements[0].localPosition.Y - cell.Transform.LocalPosition.Y;
        var scrolled = WidgetTree.Bounds(m_room.Object, m_scroll.Object).Top - m_scroll.Panel.LocalRect.Top;
        m_room.Height = (int)rows + m_scroll.Panel.Height;
        in_adjust = true;
        m_scroll.StopMomentum();
        m_scroll.ScrollBy(new Vector2(0, rows - scrolled), instant: true);
        in_adjust = false;
    }

    private void ShowPacketTip()
    {
        if (m_curSelectItem is not null && XZubViewBox.s_current is { } box)
            m_tip.Show(m_curSelectItem, m_packType == enPackType.Equip, box.Object);
    }

    private void HidePacketTip()
    {
        XZubViewBox.s_current = null;
        m_tip.Object.SetActive(false);
    }

    private void UseChosen()
    {
        HidePacketTip();
        m_useBtn.Object.SetActive(false);
        Player.GetZubItemController().bagUseItem(m_curSelectItem, 0, null);
    }
}
