namespace Movra.Game;

/// <summary>All that the forge can make, by site and quality.</summary>
public class UIForgeAllEquip : ForgeScreen
{
    /// <summary>The buff that the listed pieces have; empty for any.</summary>
    private string _effect = "";

    private Toggle SortsByLevel => xWidget<Toggle>("sortSelectBtn");

    private IEnumerable<LordEquipData> Chosen =>
        Equipment.GetAllLordEquipInCfg(EquipController.ELordEquipKind.All).Values.Where(piece =>
            piece.EquipKind is not (EquipController.ELordEquipKind.None or EquipController.ELordEquipKind.HolyEquip)
            && piece.Site == TabOf("Category") && piece.Quality == TabOf("QualityToggle"));

    public static void Show() => Open("ForgeAllEquipUI");

    /// <summary>What a lord of a level can wear, the highest first; then the rest, the lowest first.</summary>
    public static IEnumerable<LordEquipData> SortByLevel(IEnumerable<LordEquipData> pieces, int level) =>
        pieces.OrderBy(piece => piece.Lv <= level ? -piece.Lv : piece.Lv);

    public override void OnShow(XEvent e)
    {
        Equipment.CheckEquipCanAdvance();
        _effect = "";
        base.OnShow(e);
    }

    protected override void OnStart()
    {
        base.OnStart();
        xWidget<UIToggleEx>("Category").SetListener(OnChoice).SetTab($"{(int)ELordEquipType.WEAPON}", false);
        xWidget<UIToggleEx>("QualityToggle").SetListener(OnChoice).SetTab("1", false);
        SortsByLevel.Handlers.Add(_ => OnChoice());
        OnTap("input", () =>
            UIEffectSelectWin.Show([.. Chosen.SelectMany(static piece => piece.Effect.GetKeys()).Distinct()],
                _effect, choice =>
            {
                _effect = choice.GetString("select");
                OnChoice();
            }));
    }

    protected override void Draw()
    {
        var pieces = Chosen.Where(piece => _effect.Length == 0 || piece.Effect.ContainsKey(_effect));
        ShowPieces(SortsByLevel.Value ? SortByLevel(pieces, Lord.level) : pieces);
        Object.SetTextKey("input", _effect.Length == 0 ? "forgingHouse_filter" : "buff_name_" + _effect);
        for (var site = 1; site <= EquipController.Sites; site++)
            xSubObject($"Category/{site}").SetGuidePoint(
                HasRedPoint($"B22.can_advance.tq.{site}", $"B22.can_forge.t.{site}"));

        // A quality lists what the pieces of the one below become.
        var shown = TabOf("Category");
        for (var quality = 1; quality <= EquipController.Qualities; quality++)
        {
            xSubObject($"QualityToggle/{quality}")
                .SetGuidePoint(
                    HasRedPoint(quality == 1
                        ? $"B22.can_forge.t.{shown}" : $"B22.can_advance.tq.{shown}.{quality - 1}"));
        }
    }
}
