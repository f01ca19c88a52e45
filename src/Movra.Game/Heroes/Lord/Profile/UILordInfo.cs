namespace Movra.Game;

/// <summary>
/// Shows the lord with his equipment, energy and titles. If he is dead or captured, shows how to get him back.
/// </summary>
[RequiresChild("EquipList")]
public partial class UILordInfo : OwnProfileScreen
{
    private const float EmptySlotAlpha = 0.4f;

    public static void Show() => OpenWithProfile("LordInfoUI");

    public override void UpdateUI()
    {
        base.UpdateUI();
        var (isDead, isCaptured) = (Lord.state == LordState.LORD_STATE_DIED, Lord.state == LordState.LORD_STATE_PRISON);
        var isDeadOrCaptured = isDead || isCaptured;
        SetActive("PrisonInfo", isCaptured);
        SetActive("Genius", !isDead);
        SetActive("btn_lordTitle", LordTitleController.OPEN);
        SetActive("LordNoExist", isDeadOrCaptured);
        SetActive("Fence", isCaptured);
        SetActive("powerG", !isCaptured || Store.GetInt("lord.jail.ransom") < 1);
        foreach (var child in (ReadOnlySpan<string>)["LordChange", "GEM", "LordMain", "EquipList"])
            SetActive(child, !isDeadOrCaptured);
        Object.SetSpriteOrHide("lordState", Lord.stateIcon);
        Object.ShowGender(Lord.lord);
        Object.ShowTitles(Lord.lord);
        UpdateRedPoint("Genius", "lord.genius");
        UpdateRedPoint("GEM", "lord.gem");
        UpdateRedPoint("ChangeName", "lord.change_name");

        var figure = xWidget<XModelPreviewer>("modelPreview");
        figure.PreviewFigure(MainActorController.lordResPath, isDeadOrCaptured ? "" : ZubMountController.mountResPath);
        figure.SetGrey(isDead);
        Object.SetTextKey("title", isDeadOrCaptured ? "word_LORD" : "lord_equipment");
        if (isDeadOrCaptured)
        {
            UpdateLordNoExistInfo(isDead);
            return;
        }
        UpdateEnergy();
        for (var site = 1; site <= EquipController.SiteCount; site++)
            UpdateSlot(site);
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("GEM", static () => UIGemEquipList.Show("SetBtn"));
        OnTap("btn_head", UILordHead.Show);
        OnTap("btn_gender", static () => UIGenderChange.Show(-1));
        OnTap("PrisonInfo", static () => UIPrisonInfo.Show(Lord.lord));
        OnTap("progressG/add", static () => UIBuyAndUseEnItem.Show((int)enItemType.ENERGY_ADD, Lord.maxEnergy, null));
        OnTap("btn_lordTitle", static () =>
        {
            if (CheckUnlocked("TITLE"))
                UILordTitle.Show();
        });
        UIMgr.instance.eventService.SetEventListener(
            "ui_close.LordTitleUI", this, _ => Object.ShowTitles(Lord.lord));
        OnTap("lordState", static () =>
        {
            if (Lord.state == LordState.LORD_STATE_MARCH)
                UIMarchInfo.ShowUI();
            else if (Lord.state == LordState.LORD_STATE_SHELTER)
                UIRefugeBuildingInfo.Show(City.GetBuildIduById("B31"));
        });
        SetupRescueButtons();
    }

    private void UpdateEnergy()
    {
        var (energy, max) = (Lord.energy, Lord.maxEnergy);
        xWidget<ProgressBar>("LordEnergy").Value = (float)energy / Math.Max(1, max);
        SetText("LordEnergy", $"{energy}/{max}");
    }

    private void UpdateSlot(int site)
    {
        var box = xSubObject($"EquipList/{site}");
        var piece = Equipment.GetSingleLordEquipOn((ELordEquipType)site);
        var isEmpty = piece.IsEmpty();
        if (isEmpty)
            box.ClearItem();
        else
            box.ShowItem(piece.Id!);
        var (canWear, hasBetter) =
            (RedPoints.IsNeedHandle($"lord.equip.can_equip.{site}"),
                RedPoints.IsNeedHandle($"lord.equip.can_upgrade.{site}"));
        box.SetSpriteOrHide("empty", isEmpty && !canWear ? $"EQ0_{site}" : "");
        box.GetWidget<Sprite>("empty").Alpha = EmptySlotAlpha;
        box.SetActive("add", isEmpty && canWear);
        box.SetActive("point", !isEmpty && hasBetter);
        box.SetActive("upgrade", !isEmpty && !hasBetter && Equipment.HasUpgradeRedPoint(piece.Idu));
        box.SetListener(() => UILordEquipBag.Show((ELordEquipType)site, UILordEquipBag.FromLord));
    }
}
