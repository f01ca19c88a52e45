/*
 * Draws the cells of the bag's page and handles the choice of an item. The list calls FillCell
 * with an index into m_entries, a click on a filled cell leads to Choose, and the tip calls Use.
 * Choose and FillCell share m_curSelectItem, which decides which box is the current one.
 */
namespace Movra.Game;

public partial class UIPacket
{
    private const float EmptyCellAlpha = 0.35f;

    /// <summary>Whether an item waits for the player: experience for the lord, or enough for a chest of stones.</summary>
    private static bool IsWaiting(JsonTree item) => (enItemType)item.GetInt("type") switch
    {
        enItemType.LORD_EXP => true,
        enItemType.STONE1 or enItemType.STONE2 =>
            item.GetInt("count") >= item.GetInt("use_num") && Player.GetGuideController()!.IsNeedHandle(SpecialNode),
        _ => false,
    };

    private void FillCell(int index, SceneObject cell, bool isPlaceholder)
    {
        var box = cell.GetComponent<XZubViewBox>()!;
        (box.showTip, box.showCount) = (false, true);
        // The page has at least LeastCells cells, so an index past the entries is normal and gives
        // a faded, empty cell.
        cell.GetComponent<Widget>()!.Alpha = index < m_entries.Count ? 1 : EmptyCellAlpha;
        if (index >= m_entries.Count)
        {
            box.Clear();
            return;
        }
        var entry = m_entries[index];
        if (m_packType == enPackType.Equip)
        {
            box.SetItem(entry.GetString("id"), entry.GetInt("num"));
            // A piece without experience shows no stars, and its level isn't worked out.
            box.SetStar(entry.GetInt("exp") > 0 ? HeroController.GetHeroEquipLv(entry) : 0);
        }
        else
        {
            box.SetItem(entry.GetString("id"), entry.GetInt("count"));
            box.SetRedPoint(IsWaiting(entry));
        }
        box.SetListener(entry, Choose);
        // Compares objects, not ids, since two pieces of equipment may share an id.
        if (ReferenceEquals(entry, m_curSelectItem))
            XZubViewBox.s_current = box;
    }

    /// <summary>Tells about an item, below the list; the item stays in view.</summary>
    private void Choose(JsonTree entry)
    {
        m_curSelectItem = entry;
        m_tip.Show(entry, m_packType == enPackType.Equip);
        var index = m_entries.IndexOf(entry);
        // An entry may have no cell at the moment. FillCell then marks its box once a cell is
        // filled for it.
        if (m_list.allVirtualElements[index].element is not { } cell)
            return;
        XZubViewBox.s_current = cell.GetComponent<XZubViewBox>();
        // By the next frame another item may be chosen or the cell may be dying, so both are
        // checked again.
        NextFrameOnce("show_cell", _ =>
        {
            if (m_curSelectItem == entry && !cell.IsDying)
                xWidget<ScrollView>("Packet")!.Show(cell);
        });
    }

    private void HidePacketTip()
    {
        m_curSelectItem = null;
        XZubViewBox.s_current = null;
        m_tip.Hide();
    }

    private void Use(JsonTree entry) => Player.GetZubItemController()!.bagUseItem(entry, 0, null);
}
