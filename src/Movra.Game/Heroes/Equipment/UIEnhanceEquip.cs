/*
 * Turns the player's choice of materials into a preview and then into a request to raise the worn
 * piece. The choice is kept in m_selecetEquipList, m_exp_select_total sums its experience, and
 * Preview derives level, progress and price from that sum. Draw starts over with an empty choice,
 * while OnBagChanged rebuilds the list around the existing one. Enhance checks and sends the
 * choice, and its reply handler calls Draw again.
 */
namespace Movra.Game;

/// <summary>
/// Raises a worn piece of equipment by consuming experience items and spare pieces. A preview shows the resulting
/// level, attributes and price.
/// </summary>
[RequiresChild("cur_star", typeof(Widget))]
public partial class UIEnhanceEquip : EquipScreen
{
    /// <summary>
    /// Spare pieces of quality 5 or more need a confirmation before they are consumed, and
    /// attribute rows beyond the fourth get no particles.
    /// </summary>
    private const int ValuableQuality = 5, MaxRowEffects = 4;
    private const ZubShopController.EUseDiamondTipFlag ValuableFlag =
        ZubShopController.EUseDiamondTipFlag.HERO_EQUIP_UPGRADE_CONTAINS_Q5;

    private int m_base_lv => HeroController.GetHeroEquipLv(m_equip);

    private string m_equipId => m_equip!.GetString("id");

    /// <summary>
    /// The level table sets the limit: a piece at level 9 is at its maximum when there is no row
    /// for level 10.
    /// </summary>
    private bool m_cur_level_is_max => LevelRow(m_equipId, m_base_lv + 1) is null;

    /// <summary>
    /// Recalculated on each read, so AotuSelectEquips sees the effect of each AddEquip on the
    /// experience still missing.
    /// </summary>
    private EquipExpPreview Preview => EquipExpPreview.Calculate(m_equip!, m_exp_select_total);

    public static void Show(string hero_id, int pos) => OpenFor("EnhanceEquipUI", hero_id, pos);

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(OnBagChanged, BagPath, "user_info.score.M");
        OnTap("AutoBtn", AotuSelectEquips);
        OnTap("ChangeBtn", Enhance);
    }

    protected override void Draw()
    {
        ShowPiece(xSubObject("head"), m_equip!);
        SetText("label_equip_name", NameOf(m_equip!));
        // Must come before UpdateEquipList, which shows the chosen numbers in the cells; otherwise
        // materials chosen earlier would appear chosen again.
        m_selecetEquipList.Clear();
        UpdateEquipList();
        xWidget<ScrollView>("equipsG/SubPanel").ScrollSmooth(0, 0, true);
        UpdatePreview();
    }

    /// <summary>
    /// Updates the materials after a change of the bag. Keeps the numbers that the player has chosen, as far as the bag
    /// still holds enough.
    /// </summary>
    private void OnBagChanged()
    {
        // ChosenCount caps each choice at the new stack size: 5 chosen with 3 left counts as 3.
        UpdateEquipList();
        UpdatePreview();
    }

    private void UpdatePreview()
    {
        var preview = Preview;
        var maxLevel = HeroController.GetHeroEquipMaxLv(m_equipId);
        var gainsLevel = preview.Level > m_base_lv;
        var levelText = Text("bk_strengthenLv");
        SetActive("Container/arrow", gainsLevel);
        SetActive("next_star", gainsLevel);
        foreach (var (name, level) in (ReadOnlySpan<(string, int)>)[("cur_star", m_base_lv),
            ("next_star", preview.Level)])
        {
            var stars = FindWidget<XStarLevel>(name);
            stars?.SetMaxStarLevel(maxLevel);
            stars?.SetStarLevel(level);
        }
        UpdateNcp(preview.Level);

        SetText("cur_level",
            Localization.NameValue(levelText, m_base_lv)
                + (gainsLevel ? $" [0C9B0C](+{preview.Level - m_base_lv})[-]" : ""));
        // With a maximum of 10, a preview at level 8 shows 9, while previews at 9 and 10 both show
        // 10 with the "(Max)" mark.
        SetText("next_level",
            Localization.NameValue(levelText, Math.Min(maxLevel, preview.Level + 1))
                + (preview.Level + 1 >= maxLevel ? " (Max)" : ""));
        // A MaxExp of 0 shows a full bar instead of dividing by zero.
        xWidget<ProgressBar>("Progress").Value = preview.MaxExp > 0 ? (float)preview.Exp / preview.MaxExp : 1;
        SetText("Progress/Value", NumberFormat.Fraction(preview.Exp, preview.MaxExp));
        SetText("conditionG/condition", preview.Money == 0
            ? "[FFE5C4]0[-]"
            : $"{(Lord.M < preview.Money ? "[EE0000]" : "[FFE5C4]")}{NumberFormat.Grouped(Lord.M)}[-]/[FFE5C4]{NumberFormat.Grouped(preview.Money)}[-]");

        SetActive("max_lv_tip", m_cur_level_is_max);
        // Automatic selection only fills up to the next level, so its button disappears once the
        // choice reaches that level.
        SetActive("AutoBtn", !m_cur_level_is_max && !gainsLevel);
        SetActive("ChangeBtn", m_exp_select_total != 0);
    }

    private void UpdateNcp(int level)
    {
        var old = ZubItemController.GetEquipCp(m_equip) ?? JsonTree.Empty;
        var next = ZubItemController.GetEquipCp(m_equipId, level) ?? JsonTree.Empty;
        // The keys of the next level decide the rows, so an attribute found only in the old values
        // is not listed.
        ShowChanges("ncpG",
            next.GetKeys().Select(name => (name, Format(name, old.GetFloat(name)), Format(name, next.GetFloat(name)))));
        foreach (var row in List("ncpG"))
        {
            row.Object.SetActive("arrow", level != m_base_lv);
            row.Object.SetActive("new", level != m_base_lv);
        }
    }

    private void Enhance()
    {
        var (pieces, items) = (new JsonTree(), new JsonTree());
        var chosen = m_equipList.FindAll(entry => ChosenCount(entry) > 0);
        // Entries with uids go to the pieces under their first uid, the others to the items under
        // their id; three units of one stack become a single key with the value 3.
        foreach (var entry in chosen)
            (entry.Uids.Count > 0 ? pieces : items)[KeyOf(entry)] = ChosenCount(entry);

        // Only the first matching case runs, so the confirmation appears only for a choice that is
        // otherwise ready to send.
        if (m_cur_level_is_max)
            ShowMessage("msg_code_118");
        else if (chosen.Count == 0)
            ShowMessage("err_code_no_exp");
        else if (Lord.M < Preview.Money)
            ShowMessage(Shortage.GetNotEnoughMessage("M"));
        else if (chosen.Exists(static entry => entry.Uids.Count > 0 && entry.Item.GetInt("quality") >= ValuableQuality)
            && PlayerPrefsManager.GetInt("UseDiamondTipFlag." + ValuableFlag) == 0)
            UIPromptCheckBox.Show(Text("msg_continue_equipe"), ValuableFlag, _ => Send(), null);
        else
            Send();

        void Send() => Heroes.HeroEquipUpLv(m_heroId, m_pos, pieces, items, WhileOpen(_ =>
        {
            PlaySound("building_UP_public");
            PlayParticles("zhuangbeiqianghua01");
            // Six attribute rows play effects 1 to 4, two rows play 1 and 2.
            for (var row = 1; row <= Math.Min(List("ncpG").Count(), MaxRowEffects); row++)
                PlayParticles($"zhuangbeiqianghua02_{row}");
            ShowMessage("success");
            // Draw, not OnBagChanged, because the consumed choice has to be cleared.
            Draw();
        }));

        void PlayParticles(string container)
        {
            foreach (var sparks in xSubObject(container).GetComponentsInChildren<ParticleSystem>())
                sparks.Restart();
        }
    }
}
