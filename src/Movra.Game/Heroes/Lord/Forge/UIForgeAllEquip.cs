namespace Movra.Game;

/// <summary>Lists all equipment that the forge can make, by site and quality.</summary>
public class UIForgeAllEquip : ForgeScreen
{
    /// <summary>Filters the list to pieces with this buff; empty for no filter.</summary>
    private string _buffFilter = "";

    private Toggle SortsByLevel => xWidget<Toggle>("sortSelectBtn");

    private IEnumerable<LordEquipData> FilteredPieces =>
        Equipment.GetAllLordEquipInCfg(EquipController.ELordEquipKind.All).Values.Where(piece =>
            piece.EquipKind is not (EquipController.ELordEquipKind.None or EquipController.ELordEquipKind.HolyEquip)
            && piece.Site == GetSelectedTab("Category") && piece.Quality == GetSelectedTab("QualityToggle"));

    public static void Show() => Open("ForgeAllEquipUI");

    /// <summary>
    /// Sorts the pieces that a lord of the given level can wear first, from the highest level down, then the others
    /// from the lowest level up.
    /// </summary>
    public static IEnumerable<LordEquipData> SortByLevel(IEnumerable<LordEquipData> pieces, int level) =>
        pieces.OrderBy(piece => piece.Lv <= level ? -piece.Lv : piece.Lv);

    public override void OnShow(XEvent e)
    {
        Equipment.CheckEquipCanAdvance();
        _buffFilter = "";
        base.OnShow(e);
    }

    protected override void OnStart()
    {
        base.OnStart();
        xWidget<UIToggleEx>("Category").SetListener(OnFilterChanged).SetTab($"{(int)ELordEquipType.WEAPON}", false);
        xWidget<UIToggleEx>("QualityToggle").SetListener(OnFilterChanged).SetTab("1", false);
        SortsByLevel.Handlers.Add(_ => OnFilterChanged());
        OnTap("input", () =>
            UIEffectSelectWin.Show([.. FilteredPieces.SelectMany(static piece => piece.Effect.GetKeys()).Distinct()],
                _buffFilter, choice =>
            {
                _buffFilter = choice.GetString("select");
                OnFilterChanged();
            }));
    }

    protected override void Draw()
    {
        var pieces = FilteredPieces.Where(piece => _buffFilter.Length == 0 || piece.Effect.ContainsKey(_buffFilter));
        ShowPieces(SortsByLevel.Value ? SortByLevel(pieces, Lord.level) : pieces);
        Object.SetTextKey("input", _buffFilter.Length == 0 ? "forgingHouse_filter" : "buff_name_" + _buffFilter);
        for (var site = 1; site <= EquipController.SiteCount; site++)
            xSubObject($"Category/{site}").SetGuidePoint(
                HasRedPoint($"B22.can_advance.tq.{site}", $"B22.can_forge.t.{site}"));

        // The tab of a higher quality has a red point if a piece of the quality below can be upgraded to it.
        var selectedSite = GetSelectedTab("Category");
        for (var quality = 1; quality <= EquipController.QualityCount; quality++)
        {
            xSubObject($"QualityToggle/{quality}")
                .SetGuidePoint(
                    HasRedPoint(quality == 1
                        ? $"B22.can_forge.t.{selectedSite}" : $"B22.can_advance.tq.{selectedSite}.{quality - 1}"));
        }
    }
}
