namespace Movra.Game;

/// <summary>Lists the equipment that the forge can make, for one part of the body and one quality at a time.</summary>
public class UIForgeAllEquip : ForgeScreen
{
    /// <summary>The buff that the listed pieces must have; empty for no filter.</summary>
    private string _buffFilter = "";

    private Toggle SortToggle => xWidget<Toggle>("sortSelectBtn");

    private IEnumerable<LordEquipData> FilteredPieces =>
        Equipment.GetAllLordEquipInCfg(EquipController.ELordEquipKind.All).Values.Where(piece =>
            piece.EquipKind is not (EquipController.ELordEquipKind.None or EquipController.ELordEquipKind.HolyEquip)
            && piece.Site == GetSelectedTab("Category") && piece.Quality == GetSelectedTab("QualityToggle"));

    public static void Show() => Open("ForgeAllEquipUI");

    /// <summary>
    /// Sorts pieces by the level that they require: first the pieces that a lord of the given level can wear, highest
    /// level first, then the others, lowest level first.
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
        SortToggle.Handlers.Add(_ => OnFilterChanged());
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
        ShowPieces(SortToggle.Value ? SortByLevel(pieces, Lord.level) : pieces);
        Object.SetTextKey("input", _buffFilter.Length == 0 ? "forgingHouse_filter" : "buff_name_" + _buffFilter);
        for (var site = 1; site <= EquipController.SiteCount; site++)
            xSubObject($"Category/{site}").SetGuidePoint(
                HasRedPoint($"B22.can_advance.tq.{site}", $"B22.can_forge.t.{site}"));

        // Tab 1 has a badge if a new piece can be forged. Each other tab has one if a piece can be upgraded to its
        // quality.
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
