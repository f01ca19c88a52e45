namespace Movra.Game;

// Badges for equipment that can be worn, forged or upgraded, and for materials that can be combined.
public partial class EquipController
{
    private const string WornAdvanceNode = "lord.equip.can_advance.idu.";
    private const string BagAdvanceNode = "B22.can_advance.idu.";

    private readonly HashSet<string> _forgeNodes = [];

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

    public void CheckLordEquipMateialRedPoint()
    {
        if (Store.GetSubJsonTree(BagPath) is { } bag)
            RedPoints.SetHandleState(
                "B22.mateial",
                ConfigManager.Table("lord_eq_material").GetKeys().Any(id => CheckMateialCanSync(id, bag.GetInt(id))));
    }

    /// <summary>
    /// Updates the badges of all equipment that can be forged or upgraded now. There are none while the forge is busy.
    /// </summary>
    public void CheckEquipCanAdvance(XEvent? e = null)
    {
        if (Features.CheckFeatureIsUnlock(ForgeBuildingId) && City.CheckBuilding(ForgeBuildingId))
            UpdateRedPoints(_forgeNodes, GetBuildForgingData(out _) ? [] : GetForgeRedPointNodes());
    }

    public bool CheckEquipAdvanceRed(string? equipId) => CheckEquipCanUpgrade(equipId, out _, PayGold, true, true);

    /// <summary>Whether an owned piece has a badge because it can be upgraded.</summary>
    public bool HasAdvanceRedPoint(string? idu) =>
        RedPoints.IsNeedHandle(WornAdvanceNode + idu) || RedPoints.IsNeedHandle(BagAdvanceNode + idu);

    private IEnumerable<string> GetForgeRedPointNodes()
    {
        foreach (var piece in GetAllLordEquip(ELordEquipType.ALL).Where(piece => CheckEquipAdvanceRed(piece.Id)))
        {
            yield return (GetEquipOnPosition(piece.Idu) == InBag ? BagAdvanceNode : WornAdvanceNode) + piece.Idu;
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

    private void WatchForRedPoints()
    {
        // Listens to the whole building list, because the forge may not be built yet.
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
        Store.SetPropertyChangeEventListenerNextFrameOnce(
            BagPath, nameof(CheckLordEquipMateialRedPoint), this, _ => CheckLordEquipMateialRedPoint());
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
