namespace Movra.Game;

/// <summary>A row of the forge's lists: a piece, its buffs, and whether it can be made or is already owned.</summary>
public class XForgeListItem : XUIBehaviour
{
    private const int Missing = 1, Owned = 2;

    public void SetEquip(LordEquipData equip)
    {
        var forge = GlobalManager.main_actor!.Need<EquipController>();
        var (id, previousId) = (equip.Id!, equip.LastLvEquipId);
        var state = forge.CheckCanEquipForging(id, out var bestOwnedId);
        // A piece that is being forged is already in the bag, but doesn't count as owned yet.
        var isBeingForged = forge.GetBuildForgingData(out var forgedPiece) && forgedPiece.Id == id
            && forge.GetEquipCount(id) == 1;
        xSubObject("vb").ShowItem(id);
        xWidget<XList>("prop").FillEffects(equip.Effect);
        Object.SetActive("foegeBtn", state == 0);
        Object.SetActive("Condition", state == 0);
        Object.SetText("label_isHave", state switch
        {
            0 => "",
            1 when isBeingForged => Localization.Get("lord_forge_at_work"),
            1 => $"[EF7865]{Localization.Get("tovik_mount_1")}[-]",
            _ => XColorTable.ItemQualityToBBCode(forge.GetLordEquipInCfg(bestOwnedId).Quality)
                + Localization.Get("own_better_equipement"),
        });
        var ownershipMark = forge.GetEquipCountFromOn(id) > 0 ? $" [6CD14F]({Localization.Get("gem_state_01")})[-]"
            : forge.HasEquip(id) && !isBeingForged ? $" [FFFFFF]({Localization.Get("gem_state_02")})[-]"
            : "";
        Object.SetText("name", equip.LocalizationNameWithLv + ownershipMark);
        if (state != 0)
            return;
        UpdateConditionState(xSubObject("Condition"), equip.GetConditionState());
        xButton("foegeBtn").SetListener(() => UIForgeEquip.ShowForge(id, "B22"));
        xButton("foegeBtn").SetGuidePoint(
            forge.CheckEquipCanUpgrade(previousId.Length > 0 ? previousId : id, out _, EquipController.PayGold,
                previousId.Length > 0, false));
    }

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
