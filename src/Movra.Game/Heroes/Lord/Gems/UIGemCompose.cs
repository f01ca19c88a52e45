namespace Movra.Game;

/// <summary>Makes gems of a higher level out of a stack of lower ones.</summary>
public class UIGemCompose : LordScreen
{
    private string m_gem_id = "", m_gem_nextLv_id = "";

    /// <summary>What was made, until its flight has ended.</summary>
    private JsonTree? m_gemAft;

    private XInputNumLrCtrl Amount => xWidget<XInputNumLrCtrl>("NumCrtl");
    private XSynthesisView View => xWidget<XSynthesisView>("GemView");
    private int Cost =>
        GemController.CostOfLevels(GemController.GetLvById(m_gem_nextLv_id) - GemController.GetLvById(m_gem_id));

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
        EndFlight();
        ChooseNearestStack();
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        EndFlight();
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(FollowBag, BagPath);
        OnTap("ComposeBtn", Compose);
        xButton("SelectLvBtn").SetEnabled(GlobalManager.IS_NEW_MAP);
        OnTap("SelectLvBtn", () => xWidget<XLevelChoice>("SelectLvPanel").Toggle(
            Gems.GetCurGemCanCompliseHighGem(m_gem_id), m_gem_nextLv_id, ItemTable.ItemName, gem =>
            {
                m_gem_nextLv_id = gem;
                UpdateUI();
            }));
    }

    private static List<string> Stacks() => Gems.GetOwnedGems().FindAll(Gems.CanCompose);

    /// <summary>The present gem if there are enough, else another of its level, else likewise a level higher.</summary>
    private void ChooseNearestStack()
    {
        string? found = null;
        for (var gem = m_gem_id; found is null
            && GemController.GetLvById(gem) < GemController.GEM_MAX_LV; gem = GemController.GetNextLvId(gem))
            found = Gems.CanCompose(gem)
                ? gem
                : Stacks().Find(stack => GemController.GetLvById(stack) == GemController.GetLvById(gem));
        Choose(found ?? m_gem_id);
    }

    /// <summary>A higher aim stays as long as the same stack is enough for it.</summary>
    private void Choose(string gem)
    {
        if (gem != m_gem_id || Items.GetItemCount(gem) < Cost)
            m_gem_nextLv_id = GemController.GetNextLvId(gem);
        m_gem_id = gem;
        UpdateUI();
    }

    private void FollowBag()
    {
        var (chosen, all) = (Amount.Number, Amount.Number == Amount.Max);
        if (m_gemAft != null)
            return;
        Choose(m_gem_id);
        if (!all)
            Amount.Number = chosen;
    }

    private void UpdateUI()
    {
        List("GemList").Fill(Stacks(), (box, gem) =>
        {
            box.ShowItem(gem, Items.GetItemCount(gem), () => Choose(gem));
            box.SetActive("selected", gem == m_gem_id);
        });
        var owned = Items.GetItemCount(m_gem_id);
        var before = GemController.GetGemEffect(m_gem_id);
        var after = GemController.GetGemEffect(m_gem_nextLv_id);
        View.SetViewBox(m_gem_nextLv_id, m_gem_id, owned, 1);
        Amount.SetMinMax(Math.Min(1, owned / Cost), owned / Cost);
        Amount.Number = owned / Cost;
        xButton("ComposeBtn").SetEnabled(owned >= Cost);
        SetText("names/before", ItemTable.ItemName(m_gem_id));
        SetText("names/after", ItemTable.ItemName(m_gem_nextLv_id));
        SetText("SelectTip", ItemTable.ItemName(m_gem_nextLv_id));
        List("content").Fill(before.GetKeys(), (line, buff) =>
        {
            line.SetText("name", LordViews.NameOfBuff(buff));
            line.SetText("before", PropertyFormatMgr.FormatPropValue(buff, before.GetFloat(buff)));
            line.SetText("after", PropertyFormatMgr.FormatPropValue(buff, after.GetFloat(buff)));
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
                // At once: what the server tells of the bag during their flight holds them already.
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
                    EndFlight();
                    ChooseNearestStack();
                    UITaskReward.ShowGetRewardsFlowToTopLeft(gems, null, null);
                });
            });
    }

    private void EndFlight()
    {
        SetActive("Mask", false);
        m_gemAft = null;
    }
}
