namespace Movra.Game;

// Lists the materials that can be consumed, and counts how many of each the player has chosen. Experience items come
// first, then spare pieces; both start with those that give the least experience.
public partial class UIEnhanceEquip
{
    /// <summary>How many units of each material are chosen, by the material's key.</summary>
    private readonly Dictionary<string, int> m_selecetEquipList = [];
    private List<Equip> m_equipList = [];

    private long m_exp_select_total => m_equipList.Sum(entry => (long)entry.TotalExp * ChosenCount(entry));

    private static void ShowExpGain(long exp) => ShowMessage($"{Text("Hero_inten_equi8")}{(exp > 0 ? "+" : "")}{exp}");

    private static string KeyOf(Equip entry) => entry.Uids.FirstOrDefault(entry.Id);

    private int ChosenCount(Equip entry) => Math.Min(entry.Count, m_selecetEquipList.GetValueOrDefault(KeyOf(entry)));

    private void UpdateEquipList()
    {
        m_equipList = [.. Items.GetItemIDsByType((int)enItemType.EQ_EXP).Where(static id => Items.GetItemCount(id) > 0)
            .Select(static id => Row("item", id)).OrderBy(static item => item.GetInt("effect.eq_exp"))
            .Select(static (item, index) =>
                new Equip(index, item.GetString("id"), [], item.GetInt("effect.eq_exp"),
                    Items.GetItemCount(item.GetString("id")), item))];
        m_equipList.AddRange(Items.EquipClassified(m_equipList.Count,
            static (a, b) =>
                a.TotalExp != b.TotalExp ? a.TotalExp.CompareTo(b.TotalExp) : string.CompareOrdinal(a.Id, b.Id)));
        List("equip_list").Fill(m_equipList, (cell, entry) =>
        {
            cell.Name = KeyOf(entry);
            cell.GetWidget<XZubViewBox>("view_box").showTip = false;
            ShowPiece(cell, entry.Item);
            cell.Need("view_box").SetListener(() => OnMaterialClick(entry));
            cell.Need("reduce").SetListener(() => ChangeCount(entry, ChosenCount(entry) < 2, -1));
        });
        m_equipList.ForEach(ShowChosen);
    }

    private void ShowChosen(Equip entry)
    {
        var cell = List("equip_list")[m_equipList.IndexOf(entry)].Object;
        cell.SetActive("reduce", ChosenCount(entry) >= 1);
        cell.SetText("MidLbl", ChosenCount(entry) == 0
            ? entry.Count : NumberFormat.Fraction(ChosenCount(entry), entry.Count));
    }

    private void OnMaterialClick(Equip entry)
    {
        if (m_cur_level_is_max)
            ShowMessage("msg_code_118");
        else
            ChangeCount(entry, entry.Count < 2, 1);
    }

    /// <summary>
    /// Adds or removes a single unit at once. For several units, opens a dialog that asks for the number.
    /// </summary>
    private void ChangeCount(Equip entry, bool isSingle, int step)
    {
        if (isSingle)
            AddEquip(entry, step, true);
        else
            UISelectItems.Show(JsonTree.Create(
                "itemId", entry.Id, "itemMaxNums", entry.Count, "itemSelectNums", Math.Max(1, ChosenCount(entry)),
                "TotalExp", entry.TotalExp,
                "cb", WhileOpen(choice =>
                {
                    // The list is rebuilt when the bag changes, also while the dialog is open.
                    if (m_equipList.Find(material => KeyOf(material) == KeyOf(entry)) is { } current)
                        AddEquip(current, choice.GetInt("itemSelectNums") - ChosenCount(current), true);
                })));
    }

    private void AddEquip(Equip entry, int delta, bool show_tip)
    {
        var count = Math.Clamp(ChosenCount(entry) + delta, 0, entry.Count);
        if ((long)(count - ChosenCount(entry)) * entry.TotalExp is not 0 and var addedExp && show_tip)
            ShowExpGain(addedExp);
        m_selecetEquipList[KeyOf(entry)] = count;
        ShowChosen(entry);
        UpdatePreview();
    }

    /// <summary>Chooses just enough materials to fill the progress bar to the next level.</summary>
    private void AotuSelectEquips()
    {
        var expBefore = m_exp_select_total;
        foreach (var entry in m_equipList.Where(entry => entry.Count > ChosenCount(entry)))
        {
            var (missingExp, remaining) = (Preview.MaxExp - Preview.Exp, entry.Count - ChosenCount(entry));
            var neededCount = entry.TotalExp > 0 ? (missingExp + entry.TotalExp - 1) / entry.TotalExp : int.MaxValue;
            AddEquip(entry, Math.Min(neededCount, remaining), false);
            if (remaining >= neededCount)
                break;
        }
        if (m_exp_select_total == expBefore)
        {
            ShowMessage(m_cur_level_is_max ? "msg_code_118" : "msg_code_202");
            return;
        }
        ShowExpGain(m_exp_select_total - expBefore);
        SetActive("AutoBtn", false);
    }
}
