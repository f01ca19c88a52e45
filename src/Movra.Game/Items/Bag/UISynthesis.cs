namespace Movra.Game;

/// <summary>Combines crystals, four at a time, into crystals of the next level.</summary>
[RequiresChild("Info/UpInfo", typeof(XCrystalSocket))]
public class UISynthesis : XUI
{
    private static readonly string[] s_effectKeys = ["hp", "atk_a", "def_a"];

    private string m_itemId = "";
    private int m_maxSyntheticNum;
    private int m_countToMake;

    public UISynthesis() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    public static void Show(string id, int count)
    {
        if (ZubItemController.CrystalIsMaxLv(id))
            UIMgr.instance.ShowMessage("castle_tipsB3");
        else
            UIMgr.instance.ShowUI("SynthesisUI", JsonTree.Create("id", id, "count", count));
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        (m_itemId, var count) = (e.ps.GetString("id"), e.ps.GetInt("count"));
        var next = $"{m_itemId.Split('_')[0]}_{TreasureController.GetLevel(m_itemId) + 1}";
        xWidget<XCrystalSocket>("0").Show(next);
        for (var i = 1; i <= TreasureController.CrystalsPerLevel; i++)
            xWidget<XCrystalSocket>($"{i}").Show(i <= count ? m_itemId : null);
        m_maxSyntheticNum = count / TreasureController.CrystalsPerLevel;
        SetCurSyntheticNum(m_maxSyntheticNum);
        try
        {
            ShowEffectChange(next);
        }
        catch (Exception exception)
        {
            GlobalManager.LogException(exception);
        }
    }

    /// <summary>
    /// Stores and returns the number of crystals to make, limited to what is possible. Also enables or disables the
    /// buttons "+" and "-".
    /// </summary>
    public int ClampNum(int curSyntheticNum)
    {
        var isBelowMax = m_maxSyntheticNum > 0 && curSyntheticNum < m_maxSyntheticNum;
        xButton("NumCrtl/Add").SetEnabled(isBelowMax);
        xButton("NumCrtl/Reduce").SetEnabled(isBelowMax ? curSyntheticNum > 1 : m_maxSyntheticNum > 0);
        return m_countToMake = isBelowMax ? Math.Max(1, curSyntheticNum) : m_maxSyntheticNum;
    }

    public int SetCurSyntheticNum(int curSyntheticNum)
    {
        xLabel("NumBtnDrag/num").SetInt(ClampNum(curSyntheticNum));
        return m_countToMake;
    }

    protected override void OnStart()
    {
        base.OnStart();
        xButton("NumCrtl/Add").SetListener(() => SetCurSyntheticNum(m_countToMake + 1));
        xButton("NumCrtl/Reduce").SetListener(() => SetCurSyntheticNum(m_countToMake - 1));
        var numberField = xSubObject("NumBtnDrag");
        numberField.SetListener(() => UINumInput.Show(numberField, input => SetCurSyntheticNum(input.GetInt("num"))));
        xButton("SyntheticBtn").SetListener(CombineCrystals);
    }

    /// <summary>
    /// Returns a localised text up to its first space. This removes the number from the name or description of a
    /// crystal.
    /// </summary>
    private static string GetTextBeforeSpace(string key) => Localization.Get(key).Split(' ')[0];

    private void ShowEffectChange(string nextId)
    {
        var item = ConfigManager.Row("item", m_itemId);
        xLabel("title/name").Text = GetTextBeforeSpace(item.GetString("name"));
        xLabel("property/name").Text = GetTextBeforeSpace(item.GetString("describe"));
        var row = ConfigManager.Row("kelda_crystal", m_itemId + ".1");
        var next = ConfigManager.Row("kelda_crystal", nextId + ".1");
        xLabel("curLevel").Text = Localization.Get("Lv_tips") + row.GetInt("lv");
        xLabel("nextLevel").Text = Localization.Get("Lv_tips") + (row.GetInt("lv") + 1);
        if (s_effectKeys.ElementAtOrDefault(row.GetInt("position")) is not { } effect)
            return;
        xLabel("LeftInfo").Text = PropertyFormatMgr.GetUnionProperty(row.GetFloat("effect." + effect));
        xLabel("RightInfo").Text = PropertyFormatMgr.GetUnionProperty(next.GetFloat("effect." + effect));
    }

    private void CombineCrystals()
    {
        if (m_countToMake == 0)
        {
            UIMgr.instance.ShowMessage("msg_code_122");
            return;
        }
        GlobalManager.main_actor!.Need<TreasureController>()
            .CrystalCompose(m_countToMake * TreasureController.CrystalsPerLevel,
            m_itemId, _ =>
            {
                CloseUI();
                UIMgr.instance.ShowMessage("GEM_tips4");
            });
    }
}
