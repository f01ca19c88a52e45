/*
 * Lets the player choose how many crystals of the next level to make, then sends the request.
 * OnShow works out both levels from the id and the greatest number from the count. The buttons and
 * the typed number all go through SetCurSyntheticNum and ClampNum, so m_num stays within range for
 * Compose.
 */
namespace Movra.Game;

/// <summary>Makes crystals of the next level out of four each.</summary>
[RequiresChild("UpInfo", typeof(Widget))]
[RequiresChild("NumCrtl/num", typeof(Label))]
public class UISynthesis : XUI
{
    /// <summary>
    /// The order matters: "position" in the configuration is an index into this array.
    /// </summary>
    private static readonly string[] s_effects = ["hp", "atk_a", "def_a"];

    private string m_itemId = "";
    private int m_maxSyntheticNum;
    private int m_num;

    public UISynthesis() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    public static void Show(string id, int count)
    {
        // Stops crystals of the highest level here, because OnShow takes for granted that there is
        // a next one.
        if (ZubItemController.CrystalIsMaxLv(id))
            UIMgr.instance.ShowMessage("castle_tipsB3");
        else
            UIMgr.instance.ShowUI("SynthesisUI", JsonTree.Create("id", id, "count", count));
    }

    /// <summary>What a crystal raises, and by how much.</summary>
    internal static string EffectOf(string id)
    {
        // A missing row or a position outside 0 to 2 gives an empty text, not an exception.
        if (ConfigManager.GetConfig("kelda_crystal", id)?.GetSubJsonTree("1") is not { } row || s_effects.ElementAtOrDefault(row.GetInt("position")) is not { } effect)
            return "";
        return $"{Localization.Get("buff_name_10_" + effect)} +{PropertyFormatMgr.GetUnionProperty(row.GetFloat("effect." + effect))}";
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        (m_itemId, var count) = (e.ps.GetString("id"), e.ps.GetInt("count"));
        // The id is split after its first underscore: "a_3" gives the prefix "a_", level 3 and the
        // next id "a_4". What follows the underscore must be a whole number, or int.Parse throws.
        var cut = m_itemId.IndexOf('_', StringComparison.Ordinal) + 1;
        var level = int.Parse(m_itemId.AsSpan(cut), CultureInfo.InvariantCulture);
        var next = $"{m_itemId.AsSpan(0, cut)}{level + 1}";
        // Box 0 shows the result and the others the crystals that go in. With a count of 2, boxes
        // 1 and 2 are filled and the rest cleared.
        for (var i = 0; i <= TreasureController.ComposeCount; i++)
        {
            var box = xWidget<XZubViewBox>($"UpInfo/{i}")!;
            box.showCount = false;
            if (i <= count)
                box.SetItem(i == 0 ? next : m_itemId, 0);
            else
                box.Clear();
        }
        // Whole division drops the remainder: at four each, 11 crystals make 2. It must be set
        // before the next call, which clamps to it.
        m_maxSyntheticNum = count / TreasureController.ComposeCount;
        SetCurSyntheticNum(m_maxSyntheticNum);
        xLabel("curLevel")!.Text = Localization.Get("Lv_tips") + level;
        xLabel("nextLevel")!.Text = Localization.Get("Lv_tips") + (level + 1);
        xLabel("LeftInfo")!.Text = EffectOf(m_itemId);
        xLabel("RightInfo")!.Text = EffectOf(next);
    }

    /// <summary>The nearest number that can be made; the buttons rest at the ends.</summary>
    public int ClampNum(int curSyntheticNum)
    {
        // Zero is handled apart because Math.Clamp throws when the least value, 1, is above the
        // greatest. With a maximum of 5, a typed 9 becomes 5 and a 0 becomes 1.
        m_num = m_maxSyntheticNum == 0 ? 0 : Math.Clamp(curSyntheticNum, 1, m_maxSyntheticNum);
        xButton("NumCrtl/Add")!.Enabled = m_num < m_maxSyntheticNum;
        xButton("NumCrtl/Reduce")!.Enabled = m_num > 1;
        return m_num;
    }

    public int SetCurSyntheticNum(int curSyntheticNum)
    {
        xLabel("NumCrtl/num").SetInt(ClampNum(curSyntheticNum));
        return m_num;
    }

    protected override void OnStart()
    {
        base.OnStart();
        xButton("NumCrtl/Add").SetListener(() => SetCurSyntheticNum(m_num + 1));
        xButton("NumCrtl/Reduce").SetListener(() => SetCurSyntheticNum(m_num - 1));
        var typed = xSubObject("NumBtnDrag")!;
        typed.SetListener(() => UINumInput.Show(typed, answer => SetCurSyntheticNum(answer.GetInt("num"))));
        xButton("SyntheticBtn").SetListener(Compose);
    }

    private void Compose()
    {
        // m_num is 0 only when there are too few crystals for even one.
        if (m_num == 0)
        {
            UIMgr.instance.ShowMessage("msg_code_122");
            return;
        }
        // The request counts the crystals used, not those made: 2 results at four each send 8. The
        // screen closes when the reply comes.
        GlobalManager.main_actor!.GetComponent<TreasureController>()!.CrystalCompose(m_num * TreasureController.ComposeCount, m_itemId, _ =>
        {
            CloseUI();
            UIMgr.instance.ShowMessage("GEM_tips4");
        });
    }
}
