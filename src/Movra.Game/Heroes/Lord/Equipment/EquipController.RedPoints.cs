namespace Movra.Game;

// What can be worn, forged, advanced and composed.
public partial class EquipController
{
    private const string WornAdvanceNode = "lord.equip.can_advance.idu.";
    private const string CarriedAdvanceNode = "B22.can_advance.idu.";

    private readonly HashSet<string> _forgeNodes = [];

    public void CheckLordEquipRedPoint()
    {
        for (var site = 1; site <= Sites; site++)
        {
            var on = GetSingleLordEquipOn((ELordEquipType)site);
            var bag = GetLordEquipBag((ELordEquipType)site);
            var isBetter = IsHaveBetterEquip(on, bag);
            RedPoints.SetHandleState($"lord.equip.can_equip.{site}", on.IsEmpty() && isBetter);
            RedPoints.SetHandleState($"lord.equip.can_upgrade.{site}", !on.IsEmpty() && isBetter);
        }
    }

    /// <summary>Whether the lord could wear a better piece now; any is better than none.</summary>
    public bool IsHaveBetterEquip(LordEquipData cur_on, List<LordEquipData> bag) =>
        bag.Any(piece => piece.Lv <= Lord.lordLv && piece > cur_on && CheckEquipCanSet(piece));

    public void CheckLordEquipMateialRedPoint()
    {
        if (Store.GetSubJsonTree(BagPath) is { } bag)
            RedPoints.SetHandleState(
                "B22.mateial",
                ConfigManager.Table("lord_eq_material").GetKeys().Any(id => CheckMateialCanSync(id, bag.GetInt(id))));
    }

    /// <summary>Lights what the forge could begin now, by piece, kind, site and quality.</summary>
    public void CheckEquipCanAdvance(XEvent? e = null)
    {
        if (Features.CheckFeatureIsUnlock(Forge) && City.CheckBuilding(Forge))
            UpdateRedPoints(_forgeNodes, GetBuildForgingData(out _) ? [] : ForgeNodes());
    }

    public bool CheckEquipAdvanceRed(string? equipId) => CheckEquipCanUpgrade(equipId, out _, PayGold, true, true);

    /// <summary>Whether the red point of an owned piece shows.</summary>
    public bool HasAdvanceRedPoint(string? idu) =>
        RedPoints.IsNeedHandle(WornAdvanceNode + idu) || RedPoints.IsNeedHandle(CarriedAdvanceNode + idu);

    private IEnumerable<string> ForgeNodes()
    {
        foreach (var piece in GetAllLordEquip(ELordEquipType.ALL).Where(piece => CheckEquipAdvanceRed(piece.Id)))
        {
            yield return (GetEquipOnPosition(piece.Idu) == InBag ? CarriedAdvanceNode : WornAdvanceNode) + piece.Idu;
            yield return $"B22.can_advance.ktq.{(int)piece.EquipKind}.{piece.Site}.{piece.Quality}";
            yield return $"B22.can_advance.tq.{piece.Site}.{piece.Quality}";
            yield return $"B22.can_advance.site.{piece.Site}";
        }
        foreach (var piece in GetAllLordEquipInCfg(ELordEquipKind.All, IsOffered).Values)
        {
            if (!CheckEquipCanUpgrade(piece.Id, out _, PayGold, false, true))
                continue;
            yield return $"B22.can_forge.kt.{(int)piece.EquipKind}.{piece.Site}";
            yield return $"B22.can_forge.t.{piece.Site}";
        }

        static bool IsOffered(LordEquipData piece) =>
            piece.Quality == 1 && ConfigManager.Row("lord_eq", $"{(int)piece.EquipKind}").GetInt("show") != 0;
    }

    private void WatchForRedPoints()
    {
        // All buildings are heard, as the forge may be built later.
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
