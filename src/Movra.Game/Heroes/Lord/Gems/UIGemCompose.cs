namespace Movra.Game;

/// <summary>Combines gems of one level into gems of a higher level.</summary>
public class UIGemCompose : LordScreen
{
    private string m_gem_id = "", m_gem_nextLv_id = "";

    /// <summary>The new gems while their animation runs; otherwise null.</summary>
    private JsonTree? m_gemAft;

    private XInputNumLrCtrl Amount => xWidget<XInputNumLrCtrl>("NumCrtl");
    private XSynthesisView View => xWidget<XSynthesisView>("GemView");
    private int GemsPerResult =>
        GemController.GetComposeCost(GemController.GetLvById(m_gem_nextLv_id) - GemController.GetLvById(m_gem_id));

    public static void Show(string gem_id)
    {
        if (!CheckUnlocked(GemScreen.Feature))
            return;
        var level = GemController.GetLvById(gem_id);
        if (level == GemController.GEM_MAX_LV)
            ShowMessage("castle_tipsB3");
        else if (level is >= 1 and < GemController.GEM_MAX_LV)
            Open("GemComposeUI", "gem_id", gem_id);
        else
            GlobalManager.LogException(new ArgumentException("lv > 9 || lv <= 0"));
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_gem_id = e.ps.GetString("gem_id");
        m_gem_nextLv_id = GemController.GetNextLvId(m_gem_id);
        EndAnimation();
        SelectComposableGem();
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        EndAnimation();
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(OnBagChanged, BagPath);
        OnTap("ComposeBtn", Compose);
        xButton("SelectLvBtn").SetEnabled(GlobalManager.IS_NEW_MAP);
        OnTap("SelectLvBtn", () => xWidget<XLevelChoice>("SelectLvPanel").Toggle(
            Gems.GetCurGemCanCompliseHighGem(m_gem_id), m_gem_nextLv_id, ItemTable.ItemName, gem =>
            {
                m_gem_nextLv_id = gem;
                UpdateUI();
            }));
    }

    private static List<string> GetComposableGems() => Gems.GetOwnedGems().FindAll(Gems.CanCompose);

    /// <summary>
    /// Selects the current gem if there are enough of it to combine, or else another gem that can be combined, from the
    /// same level or the nearest higher one, and scrolls to it. If there is none, the current gem stays selected.
    /// </summary>
    private void SelectComposableGem()
    {
        string? found = null;
        for (var gem = m_gem_id; found is null
            && GemController.GetLvById(gem) < GemController.GEM_MAX_LV; gem = GemController.GetNextLvId(gem))
            found = Gems.CanCompose(gem)
                ? gem
                : GetComposableGems().Find(owned => GemController.GetLvById(owned) == GemController.GetLvById(gem));
        SelectGem(found ?? m_gem_id);
        if (found is not null)
        {
            var box = List("GemList")[GetComposableGems().IndexOf(found)].Object;
            box.GetComponentInParent<ScrollView>()!.Show(box, instant: true);
        }
    }

    /// <summary>
    /// Selects a gem. Keeps the target level if the gem was already selected and there are still enough for that level.
    /// </summary>
    private void SelectGem(string gem)
    {
        if (gem != m_gem_id || Items.GetItemCount(gem) < GemsPerResult)
            m_gem_nextLv_id = GemController.GetNextLvId(gem);
        m_gem_id = gem;
        UpdateUI();
    }

    private void OnBagChanged()
    {
        var (amount, wasMax) = (Amount.Number, Amount.Number == Amount.Max);
        if (m_gemAft != null)
            return;
        SelectGem(m_gem_id);
        if (!wasMax)
            Amount.Number = amount;
    }

    private void UpdateUI()
    {
        List("GemList").Fill(GetComposableGems(), (box, gem) =>
        {
            box.ShowItem(gem, Items.GetItemCount(gem), () => SelectGem(gem));
            box.SetActive("selected", gem == m_gem_id);
        });
        var owned = Items.GetItemCount(m_gem_id);
        var currentBuffs = GemController.GetGemEffect(m_gem_id);
        var nextBuffs = GemController.GetGemEffect(m_gem_nextLv_id);
        View.SetViewBox(m_gem_nextLv_id, m_gem_id, owned, 1);
        Amount.SetMinMax(Math.Min(1, owned / GemsPerResult), owned / GemsPerResult);
        Amount.Number = owned / GemsPerResult;
        xButton("ComposeBtn").SetEnabled(owned >= GemsPerResult);
        SetText("names/before", ItemTable.ItemName(m_gem_id));
        SetText("names/after", ItemTable.ItemName(m_gem_nextLv_id));
        SetText("SelectTip", ItemTable.ItemName(m_gem_nextLv_id));
        List("content").Fill(currentBuffs.GetKeys(), (row, buff) =>
        {
            row.SetText("name", LordViews.GetBuffName(buff));
            row.SetText("before", PropertyFormatMgr.FormatPropValue(buff, currentBuffs.GetFloat(buff)));
            row.SetText("after", PropertyFormatMgr.FormatPropValue(buff, nextBuffs.GetFloat(buff)));
        });
    }

    private void Compose()
    {
        if (Amount.Number == 0)
            return;
        PlaySound("Compose_1");
        if (!GlobalManager.IS_NEW_MAP)
        {
            Gems.GemCompose(Amount.Number * GemController.GemsPerLevel, m_gem_id, _ => CloseUI(), true);
            return;
        }
        Gems.GemCompose(m_gem_id, GemController.GetLvById(m_gem_nextLv_id), Amount.Number,
            GemController.GetLvById(m_gem_id), reply =>
            {
                // Adds the gems to the bag before the animation. A bag update that arrives during the animation
                // includes them, so adding them later would count them twice.
                var gems = reply.SubTree("gemAft");
                Items.AddItemData(gems, false);
                if (!IsRunning)
                    return;
                m_gemAft = gems;
                SetActive("Mask", true);
                View.FlyToCenter(_ =>
                {
                    if (m_gemAft != gems)
                        return;
                    EndAnimation();
                    SelectComposableGem();
                    UITaskReward.ShowGetRewardsFlowToTopLeft(gems, null, null);
                });
            });
    }

    private void EndAnimation()
    {
        SetActive("Mask", false);
        m_gemAft = null;
    }
}
