/*
 * Fills one row from the configured piece and the player's equipment. The result of
 * CheckCanEquipForging steers the row: 0 shows the forge button and the conditions, while other
 * values replace them with a text that explains why. The forge button opens UIForgeEquip for the
 * piece.
 */
namespace Movra.Game;

/// <summary>A row of the forge's lists: a piece, its buffs, and whether it can be made or is already owned.</summary>
public class XForgeListItem : XUIBehaviour
{
    private const int Missing = 1, Owned = 2;

    public void SetEquip(LordEquipData equip)
    {
        var equipment = GlobalManager.main_actor!.Need<EquipController>();
        var (id, previousId) = (equip.Id!, equip.LastLvEquipId);
        var ownedState = equipment.CheckCanEquipForging(id, out var highestOwnedId);
        // A piece in the forge is already in the bag. It only counts as owned if the player has another one like it.
        var isBeingForged = equipment.GetBuildForgingData(out var forgedPiece) && forgedPiece.Id == id
            && equipment.GetEquipCount(id) == 1;
        xSubObject("vb").ShowItem(id);
        xWidget<XList>("prop").FillEffects(equip.Effect);
        Object.SetActive("foegeBtn", ownedState == 0);
        Object.SetActive("Condition", ownedState == 0);
        // State 1 concerns this piece itself; the remaining states colour the text by the quality
        // of the piece returned in highestOwnedId.
        Object.SetText("label_isHave", ownedState switch
        {
            0 => "",
            1 when isBeingForged => Localization.Get("lord_forge_at_work"),
            1 => $"[EF7865]{Localization.Get("tovik_mount_1")}[-]",
            _ => XColorTable.ItemQualityToBBCode(equipment.GetLordEquipInCfg(highestOwnedId).Quality)
                + Localization.Get("own_better_equipement"),
        });
        // Worn pieces take precedence over those that are merely owned, so a row gets one mark at
        // most.
        var ownershipMark = equipment.GetEquipCountFromOn(id) > 0 ? $" [6CD14F]({Localization.Get("gem_state_01")})[-]"
            : equipment.HasEquip(id) && !isBeingForged ? $" [FFFFFF]({Localization.Get("gem_state_02")})[-]"
            : "";
        Object.SetText("name", equip.LocalizationNameWithLv + ownershipMark);
        // The button and conditions are hidden in this case, so they need no update.
        if (ownedState != 0)
            return;
        UpdateConditionState(xSubObject("Condition"), equip.GetConditionState());
        xButton("foegeBtn").SetListener(() => UIForgeEquip.ShowForge(id, "B22"));
        // Checks the previous grade if there is one, otherwise the piece itself; the fourth
        // argument tells the two cases apart.
        xButton("foegeBtn").SetGuidePoint(
            equipment.CheckEquipCanUpgrade(previousId.Length > 0 ? previousId : id, out _, EquipController.PayGold,
                previousId.Length > 0, false));
    }

    /// <summary>
    /// If no state is Missing, which includes an empty list, only "dui" is shown. Otherwise the
    /// list needs at least four entries: 2, 1, 0, 0 shows "1" with its "val", "2" without it, and
    /// hides "3" and "4".
    /// </summary>
    private static void UpdateConditionState(SceneObject view, List<int> states)
    {
        var isMet = !states.Contains(Missing);
        view.SetActive("dui", isMet);
        for (var i = 0; i < 4; i++)
        {
            view.SetActive($"{i + 1}", !isMet && states[i] != 0);
            view.SetActive($"{i + 1}/val", !isMet && states[i] == Owned);
        }
    }
}
