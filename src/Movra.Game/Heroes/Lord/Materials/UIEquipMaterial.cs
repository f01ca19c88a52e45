namespace Movra.Game;

/// <summary>
/// Combines equipment materials into the next higher material, or splits a material into pieces of the next lower one.
/// </summary>
public class UIEquipMaterial : LordScreen
{
    private const int PiecesPerStep = EquipController.MaterialsPerStep;

    /// <summary>The ids of the selected material, of the next higher one and of the next lower one.</summary>
    private string m_itemId = "", m_nextItemId = "", m_lastItemId = "";

    private Type m_type;

    public enum Type
    {
        Synthetic = 0,
        Split = 1,
    }

    /// <summary>The animation that is running: 0 for none, 1 for combining, 2 for splitting.</summary>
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

    /// <summary>
    /// Opens the screen on the tab that produces a material: by combining the next lower material or, if there is none,
    /// by splitting the next higher one.
    /// </summary>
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
            View.SetViewBox(m_itemId, m_lastItemId, PiecesPerStep, 0);
        else
            View.SetViewBox(m_nextItemId, m_itemId, count, 0);
        ResetAmount();
        UpdateViewList(m_itemId, Items.GetItemCount);
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(OnBagChanged, BagPath);
        Tabs.SetListener(OnTab);
        OnTap("SyntheticBtn", Compose);
        xSubObject("SplitBtn").SetListener(Split, "sound/decompose_1");
    }

    /// <summary>
    /// Redraws after the bag has changed. Skipped during an animation, which shows its own counts and redraws at its
    /// end.
    /// </summary>
    private void OnBagChanged()
    {
        var (amount, wasMax) = (Amount.Number, Amount.Number == Amount.Max);
        if (CanOperateUI > 0)
            return;
        UpdateUI();
        if (!wasMax)
            Amount.Number = amount;
    }

    /// <summary>
    /// Selects a material and a tab. Overrides the tab for the lowest material, which can only be combined, and for the
    /// highest, which can only be split.
    /// </summary>
    private void SetCurItemId(string id, Type requestedTab)
    {
        var state = EquipController.GetMateialCanSyncOrSplit(m_itemId = id, out m_nextItemId, out m_lastItemId);
        if (state == 0)
        {
            GlobalManager.LogException(new ArgumentException("state == 0, item_id=" + id));
            CloseUI();
            return;
        }
        m_type = state == EquipController.SplitFlag
            ? Type.Split
            : state == EquipController.ComposeFlag ? Type.Synthetic : requestedTab;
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

    private void UpdateViewList(string selectedId, Func<string, int> getCount)
    {
        var chain = EquipController.GetItemIds(m_itemId);
        List("xlist").Fill(m_type == Type.Split ? chain.Skip(1) : chain.SkipLast(1), (box, id) =>
        {
            box.ShowItem(id, getCount(id), () => SetCurItemId(id, m_type));
            box.SetActive("selected", id == selectedId);
        });
    }

    private void ResetAmount()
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
        Amount.SetDividingValue(count / PiecesPerStep);
        Amount.Number = count / PiecesPerStep;
    }

    private bool ValidateAmount()
    {
        if (Amount.Number < 1)
            ShowMessage(Amount.Max < 1 ? Shortage.GetNotEnoughMessage(m_itemId) : "Maincity_136");
        return Amount.Number > 0;
    }

    private void Split()
    {
        if (!ValidateAmount())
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
        if (!ValidateAmount())
            return;
        var (targetId, count) = (m_nextItemId, Amount.Number);
        var usedMaterials = Equipment.SyntheticNeedMaterial(targetId, count, true);
        if (count <= Equipment.GetCanSyntheticMaterialNums(targetId, false)
            || ZubShopController.IsDiamondTipSilenced(UISyntheticLordEqMaterial.ConfirmationFlag))
            Send();
        else
            UISyntheticLordEqMaterial.Show(usedMaterials, _ => Send());

        void Send()
        {
            var chain = EquipController.GetItemIds(targetId);
            var counts = chain.ToDictionary(static id => id, Items.GetItemCount);
            Equipment.ItemCompose(targetId, count, reply =>
            {
                if (!IsRunning)
                    return;
                // Updates the amount at once, because the button stays usable during the animation.
                ResetAmount();
                AnimateMaterial(chain.FindIndex(usedMaterials.ContainsKey), 0, reply);
            }, true);

            // Animates one material after another, from the lowest that is used. The list shows intermediate counts,
            // because the bag already contains the final ones.
            void AnimateMaterial(int index, int composedBelow, JsonTree reply)
            {
                if (index < 0 || chain[index] == targetId)
                {
                    Finish(reply);
                    return;
                }
                var (material, next) = (chain[index], chain[index + 1]);
                var composed = (usedMaterials.GetInt(material) + composedBelow) / PiecesPerStep;
                counts[material] = counts[material] - composed * PiecesPerStep;
                counts[next] = counts[next] + composed;
                CanOperateUI = 1;
                View.ForceSetItemId(next, material);
                UpdateViewList(material, id => counts.GetValueOrDefault(id));
                View.FlyToCenter(_ => AnimateMaterial(index + 1, composed, reply));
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
