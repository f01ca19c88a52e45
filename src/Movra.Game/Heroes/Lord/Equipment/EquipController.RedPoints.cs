namespace Movra.Game;

// Badges for equipment that can be worn, forged or upgraded, and for materials that can be combined.
public partial class EquipController
{
    private const string WornUpgradeKeyPrefix = "lord.equip.can_advance.idu.";
    private const string BagUpgradeKeyPrefix = "B22.can_advance.idu.";

    private readonly HashSet<string> _forgeRedPointKeys = [];

    /// <summary>Updates the badges of the sites for which the bag holds a better piece.</summary>
    public void CheckLordEquipRedPoint()
    {
        for (var site = 1; site <= SiteCount; site++)
        {
            var worn = GetSingleLordEquipOn((ELordEquipType)site);
            var bag = GetLordEquipBag((ELordEquipType)site);
            var isBetter = IsHaveBetterEquip(worn, bag);
            RedPoints.SetHandleState($"lord.equip.can_equip.{site}", worn.IsEmpty() && isBetter);
            RedPoints.SetHandleState($"lord.equip.can_upgrade.{site}", !worn.IsEmpty() && isBetter);
        }
    }

    /// <summary>Whether the bag holds a wearable piece that is better than the worn one.</summary>
    public bool IsHaveBetterEquip(LordEquipData cur_on, List<LordEquipData> bag) =>
        bag.Any(piece => piece.Lv <= Lord.lordLv && piece > cur_on && CheckEquipCanSet(piece));

    /// <summary>Updates the badge for materials that can be combined.</summary>
    public void CheckLordEquipMateialRedPoint()
    {
        if (Store.GetSubJsonTree(BagPath) is { } bag)
            RedPoints.SetHandleState(
                "B22.mateial",
                ConfigManager.Table("lord_eq_material").GetKeys().Any(id => CheckMateialCanSync(id, bag.GetInt(id))));
    }

    /// <summary>
    /// Updates the badges of all equipment that can be forged or upgraded now. While the forge is busy, nothing has
    /// such a badge.
    /// </summary>
    public void CheckEquipCanAdvance(XEvent? e = null)
    {
        if (Features.CheckFeatureIsUnlock(ForgeBuildingId) && City.CheckBuilding(ForgeBuildingId))
            UpdateRedPoints(_forgeRedPointKeys, GetBuildForgingData(out _) ? [] : GetForgeRedPointKeys());
    }

    /// <summary>Whether the player meets all conditions to upgrade a piece. The forge may be busy.</summary>
    public bool CheckEquipAdvanceRed(string? equipId) => CheckEquipCanUpgrade(equipId, out _, PayGold, true, true);

    /// <summary>Whether an owned piece has a badge because it can be upgraded.</summary>
    public bool HasUpgradeRedPoint(string? idu) =>
        RedPoints.IsNeedHandle(WornUpgradeKeyPrefix + idu) || RedPoints.IsNeedHandle(BagUpgradeKeyPrefix + idu);

    private IEnumerable<string> GetForgeRedPointKeys()
    {
        foreach (var piece in GetAllLordEquip(ELordEquipType.ALL).Where(piece => CheckEquipAdvanceRed(piece.Id)))
        {
            yield return (GetEquipOnPosition(piece.Idu) == InBag
                ? BagUpgradeKeyPrefix : WornUpgradeKeyPrefix) + piece.Idu;
            yield return $"B22.can_advance.ktq.{(int)piece.EquipKind}.{piece.Site}.{piece.Quality}";
            yield return $"B22.can_advance.tq.{piece.Site}.{piece.Quality}";
            yield return $"B22.can_advance.site.{piece.Site}";
        }
        foreach (var piece in GetAllLordEquipInCfg(ELordEquipKind.All, IsForgeable).Values)
        {
            if (!CheckEquipCanUpgrade(piece.Id, out _, PayGold, false, true))
                continue;
            yield return $"B22.can_forge.kt.{(int)piece.EquipKind}.{piece.Site}";
            yield return $"B22.can_forge.t.{piece.Site}";
        }

        static bool IsForgeable(LordEquipData piece) =>
            piece.Quality == 1 && ConfigManager.Row("lord_eq", $"{(int)piece.EquipKind}").GetInt("show") != 0;
    }

    private void StartRedPointUpdates()
    {
        // Listens to the list of all buildings, "maincity.building_list", because the forge may not be built yet.
        foreach (var path in (ReadOnlySpan<string>)["lord.equip_on", "lord.equip_bag", "lord.lv",
            "maincity.building_list"])
        {
            Store.SetPropertyChangeEventListenerNextFrameOnce(path, nameof(CheckLordEquipRedPoint), this,
                _ => CheckLordEquipRedPoint());
            Store.SetPropertyChangeEventListenerNextFrameOnce(path, nameof(CheckEquipCanAdvance), this,
                CheckEquipCanAdvance);
        }
        foreach (var path in (ReadOnlySpan<string>)[BagPath, "user_info.score.G"])
            Store.SetPropertyChangeEventListenerNextFrameOnce(path, nameof(CheckEquipCanAdvance), this,
                CheckEquipCanAdvance);
        foreach (var path in (ReadOnlySpan<string>)[BagPath, "maincity.building_list"])
            Store.SetPropertyChangeEventListenerNextFrameOnce(path, nameof(CheckLordEquipMateialRedPoint), this,
                _ => CheckLordEquipMateialRedPoint());
        NextFrame(_ =>
        {
            CheckLordEquipRedPoint();
            CheckLordEquipMateialRedPoint();
            CheckEquipCanAdvance();
            if (GetBuildForgingData(out var _, out var _, out var end, out var _))
                SetEquipForgeTimeToBuild(end);
        });
    }
}
