/*
 * Works on two pieces: m_in_id, for which the screen was opened, and m_showEquipCfg, which the
 * player has selected among its upgrade options. ShowForge and ShowAdvance check the conditions
 * and open the screen, and OnShow makes both pieces the same. Selecting an option changes only
 * m_showEquipCfg, and the recipe, costs and times are all derived from it. UpdateUI redraws
 * everything after a selection or a change in the watched data, and DoForging sends the order to
 * EquipController.
 */
namespace Movra.Game;

/// <summary>
/// Forges or upgrades one piece of equipment. Shows its materials, its buffs and the pieces that it can be upgraded to.
/// </summary>
public class UIForgeEquip : LordScreen
{
    private const int MaterialSlots = 4;

    /// <summary>
    /// The selected piece, which is the result of the job and not the piece that is used up. OnShow
    /// must set it before anything reads the recipe or the costs.
    /// </summary>
    private LordEquipData m_showEquipCfg;

    /// <summary>
    /// The item id of the piece that the screen was opened to make, and the unique id of the owned piece to upgrade, if
    /// any.
    /// </summary>
    private string m_in_id = "", m_idu = "";

    private JsonTree Recipe => m_showEquipCfg.AdvanceConfig;
    private string PreviousEquipId => m_showEquipCfg.LastLvEquipId;
    private int NeededGold => Recipe.GetInt("consume_g.G");
    private int ForgeSeconds => EquipController.GetRealForgeTime(Recipe.GetInt("forging_time"));
    /// <summary>
    /// The price of skipping the whole forging time, plus the price of the gold that is lacking.
    /// With 300 gold owned and 500 needed, 200 gold is converted; with 500 or more owned, that part
    /// is 0.
    /// </summary>
    private int NeededDiamonds =>
        Items.GetNeedDiamond("T", ForgeSeconds)
            + (NeededGold > Lord.gold ? Items.GetNeedDiamond("G", (int)(NeededGold - Lord.gold)) : 0);

    public static void ShowForge(string? id, string open_from)
    {
        if (!string.IsNullOrEmpty(id) && CheckUnlocked(EnumBuildName.Blacksmith))
            Open("ForgeEquipUI", "id", id, "open_from", open_from);
    }

    public static void ShowAdvance(LordEquipData equip, string open_from) =>
        ShowAdvance(equip.Id, equip.Idu, open_from);

    /// <summary>
    /// Opens the screen to upgrade a piece to its next grade. If there is none, shows a message instead.
    /// </summary>
    public static void ShowAdvance(string? id, string? idu, string open_from)
    {
        if (!Equipment.CheckForge(true))
            return;
        // The screen receives the id of the next grade, not of the owned piece. The owned piece is
        // found again through LastLvEquipId, while idu still identifies the exact copy to upgrade.
        if (Equipment.GetLordEquipInCfg(id).NextLvEquipId is { Length: > 0 } next)
            Open("ForgeEquipUI", "id", next, "idu", idu, "open_from", open_from);
        else
            ShowMessage("castle_tipsB3");
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        (m_in_id, m_idu) = (e.ps.GetString("id"), e.ps.GetString("idu"));
        m_showEquipCfg = Equipment.GetLordEquipInCfg(m_in_id);
        UpdateUI();
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("btn_forge", () => DoForging(EquipController.PayGold));
        OnTap("btn_diamond_forge", () =>
        {
            // The price is computed at the time of the tap, so it reflects the current selection
            // and gold.
            if (Player.Need<ZubShopController>().CheckDiamondEnough(NeededDiamonds, true))
                DoForging(EquipController.PayDiamonds);
        });
        OnTap("gold/Add", () => UIUseResourceItems.ShowUI(enItemType.GOLD_RES, NeededGold, null));
        RedrawOn(UpdateUI, BagPath, BuildingsPath, "user_info.score", "lord.equip_bag");
    }

    private static void ShowRequirement(SceneObject box, string id, int owned, int needed, Action? onTap)
    {
        box.ShowItem(id, 0, onTap);
        box.SetText("need", WidgetEx.FormatOwnedAndNeeded(owned, needed));
    }

    private void UpdateUI()
    {
        UpdateMaterials();
        // The options depend on m_in_id, so the list keeps the same pieces while the player
        // switches between them.
        List("AdvanceWayView").Fill(EquipController.GetAdvanceWay(m_in_id), (box, id) =>
        {
            box.ShowItem(id, 0, () => SelectPiece(id));
            box.SetActive("selected", id == m_showEquipCfg.Id);
        });
        SetText("nameLbl", m_showEquipCfg.LocalizationNameWithLv);
        SetText("typeLbl", m_showEquipCfg.LocalizationTypeName);
        Object.SetSpriteOrHide("qualitySp", m_showEquipCfg.Quality > 1 ? m_showEquipCfg.QualitySprite : "");
        List("xlist").FillEffects(m_showEquipCfg.Effect);
        SetText("GLbl", WidgetEx.FormatOwnedAndNeeded(Lord.gold, NeededGold));
        SetActive("gold/Add", Lord.gold < NeededGold);
        UpdateBtnOrProgress();
    }

    private void SelectPiece(string id)
    {
        m_showEquipCfg = Equipment.GetLordEquipInCfg(id);
        UpdateUI();
    }

    private void UpdateMaterials()
    {
        xSubObject("ToEquip").ShowItem(m_showEquipCfg.Id!);
        // A piece without a previous grade is made from materials alone, so the source box is
        // hidden.
        SetActive("FromEquip", PreviousEquipId.Length > 0);
        if (PreviousEquipId.Length > 0)
            ShowRequirement(xSubObject("FromEquip"), PreviousEquipId, Equipment.GetEquipCount(PreviousEquipId), 1,
                null);
        var materials = Recipe.SubTree("need_item");
        // Recipe keys fill the boxes in order. With two materials, slots 0 and 1 show them, and
        // slots 2 and 3 get a null id, which clears and locks boxes 3 and 4.
        for (var slot = 0; slot < MaterialSlots; slot++)
        {
            var box = xSubObject($"Materials/{slot + 1}");
            var id = materials.GetKeys().ElementAtOrDefault(slot);
            if (id is null)
                box.ClearItem();
            else
                ShowRequirement(box, id, Items.GetItemCount(id), materials.GetInt(id), () =>
                    UIEquipMaterial.ShowTarget(id));
            box.SetActive("lock", id is null);
            box.SetActive("need", id is not null);
            // Lit only when enough of this material is owned; having exactly the needed amount
            // counts.
            box.SetActive("lineTo", id is not null && Items.GetItemCount(id) >= materials.GetInt(id));
        }
    }

    private void UpdateBtnOrProgress()
    {
        // UpdateTimeProgress returns true while a job is running, so "btn_G" is shown only when
        // the forge is idle.
        SetActive("btn_G", !xWidget<XForgeTimeProgress>("ForgeTimeProgress").UpdateTimeProgress());
        var baseSeconds = Recipe.GetInt("forging_time");
        SetText("time", NumberFormat.Duration(ForgeSeconds));
        // The unshortened time appears only if GetRealForgeTime changed the recipe's time;
        // otherwise the text is emptied.
        SetText(
            "OriginalTime",
            ForgeSeconds == baseSeconds ? "" : Text("lord_forge_unshortened", NumberFormat.Duration(baseSeconds)));
        SetText("diamond_value", $"{NeededDiamonds:N0}");
        xSubObject("btn_diamond_forge")
            .SetTextKey("desc", PreviousEquipId.Length == 0 ? "word_ForgingNow" : "word_advanceNow");
        xSubObject("btn_forge").SetTextKey("desc", PreviousEquipId.Length == 0 ? "word_Forging" : "word_advanced");
    }

    /// <summary>
    /// Chooses one of three orders. A piece without a previous grade is forged new. An upgrade uses
    /// the exact copy in m_idu only while the selected piece is the one that the screen was opened
    /// for, since that copy belongs to that upgrade. After another option is selected, or without
    /// an idu, the previous grade is given by item id alone. In each case the callback closes the
    /// screen.
    /// </summary>
    private void DoForging(int type)
    {
        if (PreviousEquipId.Length == 0)
            Equipment.EquipForging(type, m_showEquipCfg.Id!, _ => CloseUI(), true);
        else if (m_idu.Length == 0 || m_in_id != m_showEquipCfg.Id)
            Equipment.EquipUpgrade(type, PreviousEquipId, _ => CloseUI(), true);
        else
            Equipment.EquipUpgradeByIdu(type, PreviousEquipId, m_idu, _ => CloseUI(), true);
        PlaySound("forge_1");
    }
}
