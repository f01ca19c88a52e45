namespace Movra.Game;

// A line is the pieces of one site, type and kind by grade: the first is forged, each further one made of the one
// before.
public partial class EquipController
{
    private const string LordTooLow = "msg_code_102";

    private Dictionary<string, LordEquipData>? __LordEquipCfg;
    private Dictionary<(int Pos, int Type, int Kind), List<string>>? _lines;

    /// <summary>The kinds that the forge lists apart.</summary>
    public List<int> ShowInB22SpecialKinds => field ??= GetEquipKindIdsByShow(2);

    public static List<int> GetEquipKindIds(Func<int, JsonTree, bool>? check) =>
    [
        .. from kind in ConfigManager.Table("lord_eq").SubTrees()
           let id = int.Parse(kind.Key, CultureInfo.InvariantCulture)
           where check?.Invoke(id, kind.Row) != false
           select id,
    ];

    public static List<int> GetEquipKindIdsByShow(int show) => GetEquipKindIds((_, row) => row.GetInt("show") == show);

    /// <summary>
    /// How a piece is made, or with <paramref name="is_upgrade"/> the next of its line; null when there is no such
    /// piece.
    /// </summary>
    public static JsonTree? GetEquipAdvanceCfg(string equip_id, bool is_upgrade)
    {
        var row = ConfigManager.Row("lord_eq_advance", equip_id);
        if (is_upgrade)
            row = ConfigManager.Row("lord_eq_advance", row.GetString("advance_eq_id"));
        return row.IsEmpty ? null : row;
    }

    /// <summary>A piece and all that it can become.</summary>
    public static IEnumerable<string> GetAdvanceWay(string id)
    {
        for (; id.Length > 0; id = ConfigManager.Row("lord_eq_advance", id).GetString("advance_eq_id"))
            yield return id;
    }

    /// <summary>The pieces of the tables by id, in their order.</summary>
    public Dictionary<string, LordEquipData> GetAllLordEquipInCfg(ELordEquipKind kind,
        Predicate<LordEquipData>? check_fun = null) =>
            GetAllLordEquipInCfg()
                .Where(piece => (kind == ELordEquipKind.All || piece.Value.EquipKind == kind)
                    && check_fun?.Invoke(piece.Value) != false)
                .ToDictionary();

    public LordEquipData GetLordEquipInCfg(string? id) => GetAllLordEquipInCfg().GetValueOrDefault(id ?? "");

    public bool IsLordEquipMaxLv(string id) => GetLordEquipInCfg(id).NextLvEquipId.Length == 0;

    /// <summary>The line of a site and type that is of the same kind as a piece.</summary>
    public IReadOnlyList<string> GetEquipByPos(string id, int pos, int type)
    {
        _lines ??= ConfigManager.Table("lord_eq_advance").SubTrees()
            .OrderBy(static piece => piece.Row.GetInt("grade"))
            .GroupBy(static piece => (piece.Row.GetInt("pos"), piece.Row.GetInt("type"), KindOf(piece.Key)),
                static piece => piece.Key)
            .ToDictionary(static line => line.Key, static line => line.ToList());
        return _lines.GetValueOrDefault((pos, type, KindOf(id))) ?? [];

        static int KindOf(string id) => ConfigManager.Row("item", id).GetInt("eq_kind");
    }

    public int CheckCanEquipForging(string id) => CheckCanEquipForging(id, out _);

    /// <summary>2 when a higher piece of its line is owned, 1 when the piece itself is, else 0.</summary>
    public int CheckCanEquipForging(string id, out string? highestId)
    {
        var row = ConfigManager.Row("lord_eq_advance", id);
        highestId = GetEquipByPos(id, row.GetInt("pos"), row.GetInt("type")).SkipWhile(piece => piece != id)
            .LastOrDefault(HasEquip);
        return highestId is null ? 0 : highestId == id ? 1 : 2;
    }

    /// <summary>
    /// For each of four materials and then the piece before: 1 missing, 2 there; 0 for a material that isn't needed.
    /// </summary>
    public List<int> GetConditionState(string equip_id)
    {
        if (GetEquipAdvanceCfg(equip_id, false) is not { } row)
            return [];
        var needs = row.SubTree("need_item");
        var states = needs.GetKeys().Select(id => Items.GetItemCount(id) < needs.GetInt(id) ? 1 : 2).ToList();
        while (states.Count < 4)
            states.Add(0);
        if (row.GetString("pre_eq_id") is { Length: > 0 } before)
            states.Add(HasEquip(before) ? 2 : 1);
        return states;
    }

    /// <summary>Whether the forge may begin with a piece.</summary>
    /// <param name="msg">The key of the reason against it.</param>
    /// <param name="is_upgrade">The piece is an owned one that is to become the next.</param>
    /// <param name="is_checkRed">Leaves the forge itself out of account.</param>
    public bool CheckEquipCanUpgrade(string? equip_id, out string msg, int type, bool is_upgrade, bool is_checkRed)
    {
        msg = string.IsNullOrEmpty(equip_id)
            ? ""
            : (is_checkRed ? null : AgainstForge()) ?? AgainstPiece(equip_id, type, is_upgrade) ?? "";
        return !string.IsNullOrEmpty(equip_id) && msg.Length == 0;
    }

    private static void Refuse(string refusal, JsonTree? recipe, bool isTold)
    {
        ShowMessage(refusal == LordTooLow
            ? Localization.Format("lord_level_first", recipe!.GetInt("lord_lv")) : refusal,
            isTold);
    }

    private string? AgainstForge() =>
        ForgeIdu.Length == 0 ? "msg_forging_tips1" : GetBuildForgingData(out _) ? "msg_Forging_Queue_Full" : null;

    private string? AgainstPiece(string id, int type, bool isAdvanced)
    {
        if (isAdvanced)
        {
            if (CheckCanEquipForging(
                ConfigManager.Row("lord_eq_advance", id).GetString("advance_eq_id")) is > 0 and var owned)
                return $"msg_Inadequate_Equ_{owned}";
            if (!HasEquip(id))
                return "msg_Inadequate_Equ";
        }
        else if (CheckCanEquipForging(id) > 0)
        {
            return "msg_Inadequate_Equ_lv1";
        }
        if (GetEquipAdvanceCfg(id, isAdvanced) is not { } row)
            return "Next Config Not Found Id:" + id;
        if (Lord.lordLv < row.GetInt("lord_lv"))
            return LordTooLow;
        if (!HasItems(row.GetSubJsonTree("need_item")))
            return "notice_material_short";
        return type == PayGold && Lord.gold < row.GetInt("consume_g.G") ? "msg_code_3" : null;
    }

    private Dictionary<string, LordEquipData> GetAllLordEquipInCfg() =>
        __LordEquipCfg ??= Items.GetItemsByType((int)enItemType.EQUIPMENT_LORD)
        .ToDictionary(static row => row.GetString("id"),
            static row => new LordEquipData(null, row.GetString("id"), null, row));
}
