namespace Movra.Game;

// What can be fed, the smallest first, and how much of each is chosen.
public partial class UIEnhanceEquip
{
    private readonly Dictionary<string, int> m_selecetEquipList = [];
    private List<Equip> m_equipList = [];

    private long m_exp_select_total => m_equipList.Sum(entry => (long)entry.TotalExp * Chosen(entry));

    private static void TellGain(long exp) => ShowMessage($"{Text("Hero_inten_equi8")}{(exp > 0 ? "+" : "")}{exp}");

    private static string KeyOf(Equip entry) => entry.Uids.FirstOrDefault(entry.Id);

    private int Chosen(Equip entry) => Math.Min(entry.Count, m_selecetEquipList.GetValueOrDefault(KeyOf(entry)));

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
            cell.Need("view_box").SetListener(() => OnMaterial(entry));
            cell.Need("reduce").SetListener(() => Change(entry, Chosen(entry) < 2, -1));
        });
        m_equipList.ForEach(ShowChosen);
    }

    private void ShowChosen(Equip entry)
    {
        var cell = List("equip_list")[m_equipList.IndexOf(entry)].Object;
        cell.SetActive("reduce", Chosen(entry) >= 1);
        cell.SetText("MidLbl", Chosen(entry) == 0 ? entry.Count : NumberFormat.Fraction(Chosen(entry), entry.Count));
    }

    private void OnMaterial(Equip entry)
    {
        if (m_cur_level_is_max)
            ShowMessage("msg_code_118");
        else
            Change(entry, entry.Count < 2, 1);
    }

    /// <summary>Takes one step where there is nothing to choose, and otherwise asks for the number.</summary>
    private void Change(Equip entry, bool isSingle, int step)
    {
        if (isSingle)
            AddEquip(entry, step, true);
        else
            UISelectItems.Show(JsonTree.Create(
                "itemId", entry.Id, "itemMaxNums", entry.Count, "itemSelectNums", Math.Max(1, Chosen(entry)),
                "TotalExp", entry.TotalExp,
                "cb", WhileOpen(choice => AddEquip(entry, choice.GetInt("itemSelectNums") - Chosen(entry), true))));
    }

    private void AddEquip(Equip entry, int delta, bool show_tip)
    {
        var count = Math.Clamp(Chosen(entry) + delta, 0, entry.Count);
        if ((long)(count - Chosen(entry)) * entry.TotalExp is not 0 and var gain && show_tip)
            TellGain(gain);
        m_selecetEquipList[KeyOf(entry)] = count;
        ShowChosen(entry);
        UpdatePreview();
    }

    /// <summary>Fills the level that is being filled.</summary>
    private void AotuSelectEquips()
    {
        var before = m_exp_select_total;
        foreach (var entry in m_equipList.Where(entry => entry.Count > Chosen(entry)))
        {
            var (lacking, free) = (Preview.MaxExp - Preview.Exp, entry.Count - Chosen(entry));
            var need = entry.TotalExp > 0 ? (lacking + entry.TotalExp - 1) / entry.TotalExp : int.MaxValue;
            AddEquip(entry, Math.Min(need, free), false);
            if (free >= need)
                break;
        }
        if (m_exp_select_total == before)
        {
            ShowMessage(m_cur_level_is_max ? "msg_code_118" : "msg_code_202");
            return;
        }
        TellGain(m_exp_select_total - before);
        SetActive("AutoBtn", false);
    }
}
