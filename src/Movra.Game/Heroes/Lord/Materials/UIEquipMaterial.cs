namespace Movra.Game;

/// <summary>One chain of materials: four of a step are made one of the next, or one is split into four.</summary>
public class UIEquipMaterial : LordScreen
{
    private const int Step = EquipController.MaterialsPerStep;

    private string m_itemId = "", m_nextItemId = "", m_lastItemId = "";
    private Type m_type;

    public enum Type
    {
        Synthetic = 0,
        Split = 1,
    }

    /// <summary>0 while nothing flies; 1 during a composing, 2 during a split.</summary>
    [NotInTemplate]
    public int CanOperateUI { get; set; }

    private UIToggleEx Tabs => xWidget<UIToggleEx>("Toggle");
    private XInputNumLrCtrl Amount => xWidget<XInputNumLrCtrl>("NumCrtl");
    private XSynthesisView View => xWidget<XSynthesisView>("MaterialView");

    public static void Show(string itemId, Type type)
    {
        if (!CheckUnlocked(EnumBuildName.Blacksmith))
            return;
        if (string.IsNullOrEmpty(itemId))
            GlobalManager.LogException(new ArgumentException("itemId IsNullOrEmpty"));
        else
            Open("EquipMaterialUI", "itemId", itemId, "toggle", (int)type);
    }

    /// <summary>Opens where a material is made.</summary>
    public static void ShowTarget(string itemId)
    {
        EquipController.GetMateialCanSyncOrSplit(itemId, out var higher, out var lower);
        if (lower.Length > 0)
            Show(lower, Type.Synthetic);
        else if (higher.Length > 0)
            Show(higher, Type.Split);
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        CanOperateUI = 0;
        SetCurItemId(e.ps.GetString("itemId"), (Type)e.ps.GetInt("toggle"));
    }

    public void UpdateUI()
    {
        var isSplit = m_type == Type.Split;
        var count = Items.GetItemCount(m_itemId);
        Object.SetTextKey("bar/title", isSplit ? "word_Split" : "word_synthesis");
        Object.SetTextKey("cur_tip", isSplit ? "forging_rule_decompose" : "forging_rule_compose");
        SetActive("SplitBtn", isSplit);
        SetActive("SyntheticBtn", !isSplit);
        SetActive("np_btng", isSplit && count == 0);
        SetActive("NumCrtl", !isSplit || count > 0);
        if (isSplit)
            View.SetViewBox(m_itemId, m_lastItemId, Step, 0);
        else
            View.SetViewBox(m_nextItemId, m_itemId, count, 0);
        OfferAmount();
        UpdateViewList(m_itemId, Items.GetItemCount);
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(FollowBag, BagPath);
        Tabs.SetListener(OnTab);
        OnTap("SyntheticBtn", Compose);
        xSubObject("SplitBtn").SetListener(Split, "sound/decompose_1");
    }

    /// <summary>What flies is shown step by step, and drawn anew at its end.</summary>
    private void FollowBag()
    {
        var (chosen, all) = (Amount.Number, Amount.Number == Amount.Max);
        if (CanOperateUI > 0)
            return;
        UpdateUI();
        if (!all)
            Amount.Number = chosen;
    }

    /// <summary>The ends of a chain can only do one of the two.</summary>
    private void SetCurItemId(string id, Type wanted)
    {
        var state = EquipController.GetMateialCanSyncOrSplit(m_itemId = id, out m_nextItemId, out m_lastItemId);
        if (state == 0)
        {
            GlobalManager.LogException(new ArgumentException("state == 0, item_id=" + id));
            CloseUI();
            return;
        }
        m_type = state == EquipController.CanSplit
            ? Type.Split
            : state == EquipController.CanCompose ? Type.Synthetic : wanted;
        Tabs.SetTab($"{m_type}", false);
        UpdateUI();
    }

    private void OnTab()
    {
        if (CanOperateUI > 0)
            Tabs.SetTab($"{m_type}", false);
        else if (Tabs.currentTab!.Name == nameof(Type.Split))
            SetCurItemId(m_lastItemId.Length > 0 ? m_itemId : m_nextItemId, Type.Split);
        else
            SetCurItemId(m_nextItemId.Length > 0 ? m_itemId : m_lastItemId, Type.Synthetic);
    }

    private void UpdateViewList(string marked, Func<string, int> countOf)
    {
        var chain = EquipController.GetItemIds(m_itemId);
        List("xlist").Fill(m_type == Type.Split ? chain.Skip(1) : chain.SkipLast(1), (box, id) =>
        {
            box.ShowItem(id, countOf(id), () => SetCurItemId(id, m_type));
            box.SetActive("selected", id == marked);
        });
    }

    private void OfferAmount()
    {
        var count = Items.GetItemCount(m_itemId);
        Amount.ShowMax = true;
        Amount.ResetDividingValue();
        if (m_type == Type.Split)
        {
            Amount.SetMinMax(0, count);
            Amount.Number = count;
            return;
        }
        Amount.SetMinMax(0, Equipment.GetCanSyntheticMaterialNums(m_nextItemId, GlobalManager.IS_NEW_MAP));
        Amount.SetDividingValue(count / Step);
        Amount.Number = count / Step;
    }

    private bool HasAmount()
    {
        if (Amount.Number < 1)
            ShowMessage(Amount.Max < 1 ? Shortage.NotEnough(m_itemId) : "Maincity_136");
        return Amount.Number > 0;
    }

    private void Split()
    {
        if (!HasAmount())
            return;
        Equipment.ItemDecompose(m_itemId, Amount.Number, reply =>
        {
            if (!IsRunning)
                return;
            CanOperateUI = 2;
            View.FlyRoundFromCenter(_ => Finish(reply));
        }, true);
    }

    private void Compose()
    {
        if (!HasAmount())
            return;
        var (made, count) = (m_nextItemId, Amount.Number);
        var plan = Equipment.SyntheticNeedMaterial(made, count, true);
        if (count <= Equipment.GetCanSyntheticMaterialNums(made, false)
            || ZubShopController.IsDiamondTipSilenced(UISyntheticLordEqMaterial.Question))
            Send();
        else
            UISyntheticLordEqMaterial.Show(plan, _ => Send());

        void Send()
        {
            var chain = EquipController.GetItemIds(made);
            var counts = chain.ToDictionary(static id => id, Items.GetItemCount);
            Equipment.ItemCompose(made, count, reply =>
            {
                if (!IsRunning)
                    return;
                // The button can be used while they fly.
                OfferAmount();
                ShowStep(chain.FindIndex(plan.ContainsKey), 0, reply);
            }, true);

            // The bag has its last counts already; the list goes through those between, from the lowest step that was
            // used.
            void ShowStep(int index, int carried, JsonTree reply)
            {
                if (index < 0 || chain[index] == made)
                {
                    Finish(reply);
                    return;
                }
                var (step, next) = (chain[index], chain[index + 1]);
                var risen = (plan.GetInt(step) + carried) / Step;
                counts[step] = counts[step] - risen * Step;
                counts[next] = counts[next] + risen;
                CanOperateUI = 1;
                View.ForceSetItemId(next, step);
                UpdateViewList(step, id => counts.GetValueOrDefault(id));
                View.FlyToCenter(_ => ShowStep(index + 1, risen, reply));
            }
        }
    }

    private void Finish(JsonTree reply)
    {
        CanOperateUI = 0;
        Items.FlowAddItem(reply.GetSubJsonTreeList("syncItem"));
        UpdateUI();
    }
}
