/*
 * Compares the worn piece, or a notice that there is none, with the candidates for the same slot.
 * Tapping a row's button passes its piece to Heroes.SetEquip.
 */
namespace Movra.Game;

/// <summary>Lists the equipment that a hero could wear in a slot, the strongest first.</summary>
public class UIEquipList : EquipScreen
{
    public static void Show(string hero_id, int slot) => OpenFor("EquipListUI", hero_id, slot);

    protected override void Draw()
    {
        SetActive("no_equip", m_equip is null);
        SetActive("CurEquip", m_equip is not null);
        if (m_equip is { } worn)
            ShowWornPiece(worn);
        var fitting = Items.GetHeroPosCanOnEquipList(Heroes.GetHeroByID(m_heroId), m_pos, true);
        SetActive("no_spare", fitting.Count == 0);
        // The sort is stable, so pieces of equal strength keep the order of the fitting list.
        List("equipList").Fill(fitting.OrderByDescending(ZubItemController.GetEquipStrength), (row, piece) =>
        {
            ShowPiece(row, piece);
            ShowName(row, piece);
            // The screen closes in SetEquip's callback, not on the tap itself.
            row.Need("button").SetListener(() => Heroes.SetEquip(m_heroId, m_pos, piece, _ => CloseUI()), "click_Wear");
        });
    }
}
