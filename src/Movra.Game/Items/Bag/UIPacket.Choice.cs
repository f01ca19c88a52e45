namespace Movra.Game;

// Selection: scrolls the cell of the selected item to the top and shows a panel that describes the item.
public partial class UIPacket
{
    private const string NoSound = "NULL";
    private const float UseBtnSeconds = 1.5f;
    private const float UseBtnOffset = 80;

    private JsonTree? m_curSelectItem;
    private XPacketTip m_tip = null!;
    private Button m_useBtn = null!;
    private double m_useBtnHideTime;

    /// <summary>
    /// An invisible widget behind the cells. It makes the page long enough for the last row to reach the top.
    /// </summary>
    private Widget m_pageExtent = null!;

    /// <summary>Whether the page is being scrolled by this screen and not by the player.</summary>
    private bool in_adjust;

    /// <summary>
    /// Shows a "use" button at the selected cell for a short time. Hides the button if the item can't be used.
    /// </summary>
    public void CheckShowUseBtn(JsonTree item)
    {
        var box = item.GetBool("useable") ? XZubViewBox.s_current : null;
        m_useBtn.Object.SetActive(box != null);
        if (box == null)
            return;
        var middle = WidgetTree.GetBounds(box.Object, m_scroll.Object).Center;
        m_useBtn.Transform.LocalPosition = new Vector3(middle.X, middle.Y - UseBtnOffset, 0);
        m_useBtnHideTime = Time.Now + UseBtnSeconds;
    }

    protected override void SmartUpdate()
    {
        if (Time.Now >= m_useBtnHideTime)
            m_useBtn.Object.SetActive(false);
    }

    private void BindSelection()
    {
        (m_tip, m_useBtn, m_pageExtent) =
            (xWidget<XPacketTip>("PacketTip"), xButton("useBtn"), xWidget<Widget>("drag"));
        m_useBtn.SetListener(UseSelectedItem);
        xButton("tip_useBtn").SetListener(UseSelectedItem);
        m_tip.Object.SetListener(HidePacketTip, NoSound);
        m_pageExtent.Object.SetListener(HidePacketTip, NoSound);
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
        ScrollToTop(box.Object);
        XZubViewBox.s_current = box;
        NextFrameOnce("packet_tip", _ => ShowPacketTip());
    }

    private void ScrollToTop(SceneObject cell)
    {
        var cellOffset = m_list.allVirtualElements[0].localPosition.Y - cell.Transform.LocalPosition.Y;
        var scrolled = WidgetTree.GetBounds(m_pageExtent.Object, m_scroll.Object).Top - m_scroll.Panel.LocalRect.Top;
        m_pageExtent.Height = (int)cellOffset + m_scroll.Panel.Height;
        in_adjust = true;
        m_scroll.StopMomentum();
        m_scroll.ScrollBy(new Vector2(0, cellOffset - scrolled), instant: true);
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

    private void UseSelectedItem()
    {
        HidePacketTip();
        m_useBtn.Object.SetActive(false);
        Player.GetZubItemController().bagUseItem(m_curSelectItem, 0, null);
    }
}
