namespace Movra.Game;

// Cells: collects the entries of a page of the bag and shows them in its cells.
public partial class UIPacket
{
    private const float EmptyCellAlpha = 0.14f;

    /// <summary>
    /// Returns the entries of a page: items with their table row as prototype, or pieces of hero equipment.
    /// </summary>
    private static List<JsonTree> GetItemsByPackType(enPackType pack)
    {
        if (pack == enPackType.Equip)
            return GetEquipEntries();
        var entries = new List<JsonTree>();
        var items = Store.GetSubJsonTree(ItemsPath) ?? JsonTree.Empty;
        foreach (var (id, _) in items)
            if (FindRow(id) is { } row && row.GetInt("pack") == (int)pack)
                entries.Add(new JsonTree { prototype = row, ["id"] = id, ["count"] = items.GetInt(id) });
        return [.. entries.OrderBy(static entry => entry.GetInt("sort"))];
    }

    private static List<JsonTree> GetEquipEntries()
    {
        var pieces = new List<(JsonTree Entry, int Quality)>();
        foreach (var (uid, value) in Store.GetSubJsonTree("bagView.hero_equip_new") ?? JsonTree.Empty)
        {
            if (value is not JsonTree piece || FindRow(piece.GetString("id")) is not { } row
                || row.GetInt("pack") != (int)enPackType.Equip)
                continue;
            var entry = JsonTree.Create("id", piece.GetString("id"), "num", piece.GetInt("num"),
                "exp", piece.GetInt("exp"), "unid", uid);
            pieces.Add((entry, row.GetInt("quality")));
        }
        return [.. pieces.OrderByDescending(static piece => piece.Quality).Select(static piece => piece.Entry)];
    }

    private static JsonTree? FindRow(string id)
    {
        var row = ConfigManager.GetConfig("item", id);
        if (row is null)
            Log.Error("unknow item id:" + id);
        return row;
    }

    /// <summary>
    /// Returns whether an item shows a badge. Lord experience always does. Chest fragments do if there are enough to
    /// open a chest and the badge of their page is on.
    /// </summary>
    private static bool HasRedPoint(JsonTree item) => (enItemType)item.GetInt("type") switch
    {
        enItemType.LORD_EXP => true,
        enItemType.STONE1 or enItemType.STONE2 =>
            item.GetInt("count") >= item.GetInt("use_num") && Player.GetGuideController().IsNeedHandle(SpecialRedPoint),
        _ => false,
    };

    private void FillCell(int index, SceneObject cell, bool isPlaceholder)
    {
        var box = cell.Need<XZubViewBox>();
        box.showTip = false;
        cell.Need<Widget>().Alpha = index < m_entries.Count ? 1 : EmptyCellAlpha;
        if (index >= m_entries.Count)
        {
            box.Clear();
            cell.SetListener(HidePacketTip, NoSound);
            return;
        }
        var entry = m_entries[index];
        if (m_packType == enPackType.Equip)
        {
            box.SetItem(entry.GetString("id"), entry.GetInt("num"));
            box.SetStar(entry.GetInt("exp") > 0 ? HeroController.GetHeroEquipLv(entry) : 0);
        }
        else
        {
            box.SetItem(entry.GetString("id"), entry.GetInt("count"));
            box.SetRedPoint(HasRedPoint(entry));
        }
        cell.SetListener(() => ItemClickAction(entry, box));
    }
}
