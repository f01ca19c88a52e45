namespace Movra.Game;

// Upgrade lines. A line holds all pieces of the same site, type and kind, ordered by grade. The first piece is forged;
// every other piece is made by upgrading the one before it.
public partial class EquipController
{
    private const string LordLevelTooLow = "msg_code_102";

    private Dictionary<string, LordEquipData>? __LordEquipCfg;
    private Dictionary<(int Pos, int Type, int Kind), List<string>>? _upgradeLines;

    /// <summary>The kinds of equipment that the forge lists on a separate page.</summary>
    public List<int> ShowInB22SpecialKinds => field ??= GetEquipKindIdsByShow(2);

    public static List<int> GetEquipKindIds(Func<int, JsonTree, bool>? check) =>
    [
        .. from kind in ConfigManager.Table("lord_eq").SubTrees()
           let id = int.Parse(kind.Key, CultureInfo.InvariantCulture)
           where check?.Invoke(id, kind.Row) != false
           select id,
    ];

    /// <summary>Returns the kinds of equipment that have the given value in the column "show".</summary>
    public static List<int> GetEquipKindIdsByShow(int show) => GetEquipKindIds((_, row) => row.GetInt("show") == show);

    /// <summary>
    /// Returns the recipe of a piece, or null if there is none. With <paramref name="is_upgrade"/>, returns the recipe
    /// of the piece that it can be upgraded to.
    /// </summary>
    public static JsonTree? GetEquipAdvanceCfg(string equip_id, bool is_upgrade)
    {
        var row = ConfigManager.Row("lord_eq_advance", equip_id);
        if (is_upgrade)
            row = ConfigManager.Row("lord_eq_advance", row.GetString("advance_eq_id"));
        return row.IsEmpty ? null : row;
    }

    /// <summary>Returns the id of a piece, followed by those of all pieces that it can be upgraded to.</summary>
    public static IEnumerable<string> GetAdvanceWay(string id)
    {
        for (; id.Length > 0; id = ConfigManager.Row("lord_eq_advance", id).GetString("advance_eq_id"))
            yield return id;
    }

    /// <summary>Returns the equipment of a kind (or of all kinds) that passes the check, by item id.</summary>
    public Dictionary<string, LordEquipData> GetAllLordEquipInCfg(ELordEquipKind kind,
        Predicate<LordEquipData>? check_fun = null) =>
            GetAllLordEquipInCfg()
                .Where(piece => (kind == ELordEquipKind.All || piece.Value.EquipKind == kind)
                    && check_fun?.Invoke(piece.Value) != false)
                .ToDictionary();

    public LordEquipData GetLordEquipInCfg(string? id) => GetAllLordEquipInCfg().GetValueOrDefault(id ?? "");

    public bool IsLordEquipMaxLv(string id) => GetLordEquipInCfg(id).NextLvEquipId.Length == 0;

    /// <summary>
    /// Returns the ids of all pieces with the given site and type and the same kind as the given piece, lowest grade
    /// first.
    /// </summary>
    public IReadOnlyList<string> GetEquipByPos(string id, int pos, int type)
    {
        _upgradeLines ??= ConfigManager.Table("lord_eq_advance").SubTrees()
            .OrderBy(static piece => piece.Row.GetInt("grade"))
            .GroupBy(static piece => (piece.Row.GetInt("pos"), piece.Row.GetInt("type"), KindOf(piece.Key)),
                static piece => piece.Key)
            .ToDictionary(static line => line.Key, static line => line.ToList());
        return _upgradeLines.GetValueOrDefault((pos, type, KindOf(id))) ?? [];

        static int KindOf(string id) => ConfigManager.Row("item", id).GetInt("eq_kind");
    }

    public int CheckCanEquipForging(string id) => CheckCanEquipForging(id, out _);

    /// <summary>
    /// Returns 2 if the player owns a higher grade of a piece, 1 if the player only owns the piece itself, and 0 if the
    /// player owns neither.
    /// </summary>
    public int CheckCanEquipForging(string id, out string? highestOwnedId)
    {
        var row = ConfigManager.Row("lord_eq_advance", id);
        highestOwnedId = GetEquipByPos(id, row.GetInt("pos"), row.GetInt("type")).SkipWhile(piece => piece != id)
            .LastOrDefault(HasEquip);
        return highestOwnedId is null ? 0 : highestOwnedId == id ? 1 : 2;
    }

    /// <summary>
    /// Returns the state of the four materials of a recipe and, if the recipe upgrades another piece, of that piece. 0
    /// means not needed, 1 too few, 2 enough.
    /// </summary>
    public List<int> GetConditionState(string equip_id)
    {
        if (GetEquipAdvanceCfg(equip_id, false) is not { } row)
            return [];
        var materials = row.SubTree("need_item");
        var states = materials.GetKeys().Select(id => Items.GetItemCount(id) < materials.GetInt(id) ? 1 : 2).ToList();
        while (states.Count < 4)
            states.Add(0);
        if (row.GetString("pre_eq_id") is { Length: > 0 } previousId)
            states.Add(HasEquip(previousId) ? 2 : 1);
        return states;
    }

    /// <summary>Whether a piece can be forged or upgraded now.</summary>
    /// <param name="msg">The reason why not, usually as a text key.</param>
    /// <param name="is_upgrade">Whether <paramref name="equip_id"/> is an owned piece to upgrade, not a new piece to
    /// forge.</param>
    /// <param name="is_checkRed">Whether to ignore that the forge is busy or not built.</param>
    public bool CheckEquipCanUpgrade(string? equip_id, out string msg, int type, bool is_upgrade, bool is_checkRed)
    {
        msg = string.IsNullOrEmpty(equip_id)
            ? ""
            : (is_checkRed ? null : GetForgeErrorKey()) ?? GetPieceErrorKey(equip_id, type, is_upgrade) ?? "";
        return !string.IsNullOrEmpty(equip_id) && msg.Length == 0;
    }

    private static void ShowForgeError(string errorKey, JsonTree? recipe, bool showMessage)
    {
        ShowMessage(errorKey == LordLevelTooLow
            ? Localization.Format("lord_level_first", recipe!.GetInt("lord_lv")) : errorKey,
            showMessage);
    }

    private string? GetForgeErrorKey() =>
        ForgeSlotId.Length == 0 ? "msg_forging_tips1" : GetBuildForgingData(out _) ? "msg_Forging_Queue_Full" : null;

    private string? GetPieceErrorKey(string id, int type, bool isUpgrade)
    {
        if (isUpgrade)
        {
            if (CheckCanEquipForging(
                ConfigManager.Row("lord_eq_advance", id).GetString("advance_eq_id")) is > 0 and var ownedState)
                return $"msg_Inadequate_Equ_{ownedState}";
            if (!HasEquip(id))
                return "msg_Inadequate_Equ";
        }
        else if (CheckCanEquipForging(id) > 0)
        {
            return "msg_Inadequate_Equ_lv1";
        }
        if (GetEquipAdvanceCfg(id, isUpgrade) is not { } row)
            return "Next Config Not Found Id:" + id;
        if (Lord.lordLv < row.GetInt("lord_lv"))
            return LordLevelTooLow;
        if (!HasItems(row.GetSubJsonTree("need_item")))
            return "notice_material_short";
        return type == PayGold && Lord.gold < row.GetInt("consume_g.G") ? "msg_code_3" : null;
    }

    private Dictionary<string, LordEquipData> GetAllLordEquipInCfg() =>
        __LordEquipCfg ??= Items.GetItemsByType((int)enItemType.EQUIPMENT_LORD)
        .ToDictionary(static row => row.GetString("id"),
            static row => new LordEquipData(null, row.GetString("id"), null, row));
}
