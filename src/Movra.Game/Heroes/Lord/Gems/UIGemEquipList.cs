namespace Movra.Game;

/// <summary>Lists the equipment that has unlocked gem slots, and the player's gems.</summary>
public class UIGemEquipList : GemScreen
{
    private const int MinBoxes = 30;

    /// <summary>The level of gems to list; 0 for all.</summary>
    private int m_select_lv;

    private UIToggleEx Tabs => xWidget<UIToggleEx>("Toggle");

    public static void Show(string toggle)
    {
        if (CheckUnlocked(Feature))
            Open("GemEquipListUI", "toggle", toggle);
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Tabs.SetTab(e.ps.GetString("toggle", "SetBtn")!);
    }

    protected override void OnStart()
    {
        base.OnStart();
        Tabs.SetListener(() =>
        {
            Object.SetTextKey("bar/title", Tabs.currentTab!.Name == "SetBtn" ? "word_set" : "word_my_gem");
            m_select_lv = 0;
            Filter.SetSelectType(0);
            RedrawFromTop(UpdateUI);
            ScrollToStart("equipList");
        });
        var reminderToggle = xWidget<Toggle>("checkbox_bg");
        reminderToggle.SetSilently(RedPoints.GetGemRedOpenState());
        reminderToggle.Handlers.Add(RedPoints.SetGemRedOpenState);
        OnTap("SelectLvBtn", () => xWidget<XLevelChoice>("SelectLvPanel").Toggle(
            Enumerable.Range(0, GemController.GEM_MAX_LV + 1), m_select_lv, GetLevelName, level =>
            {
                m_select_lv = level;
                RedrawFromTop(UpdateGems);
            }));
        RedrawOn(UpdateUI, BagPath);
        RedrawOnRedPoints(UpdateUI, "lord.gem", "RedPointOpenState.OpenGemRedState");
    }

    protected override void UpdateGems()
    {
        SetText("SelectTip", GetLevelName(m_select_lv));
        var gems = Gems.GetOwnedGems(Filter.m_select_type)
            .FindAll(gem => m_select_lv == 0 || GemController.GetLvById(gem) == m_select_lv);
        ShowGems(gems, MinBoxes, RedPoints.GetGemRedOpenState());
    }

    protected override void SetupPanelButtons(SceneObject panel, string gem)
    {
        var isEnough = Items.GetItemCount(gem) >= GemController.GemsPerLevel;
        panel.SetActive("UpgradeBtn", isEnough);
        panel.SetActive("HintLabel", !isEnough);
        panel.Need("UpgradeBtn").SetListener(() =>
        {
            UIGemCompose.Show(gem);
            Popup.CloseEquipDetail();
        });
    }

    private static string GetLevelName(int level) => level == 0 ? Text("word_all") : Text("GEM_tips6", level);

    private static void ShowPiece(SceneObject cell, LordEquipData piece)
    {
        cell.Need("XZubViewBox").ShowItem(piece.Id!, 0, () => UIGemSetBag.Show(piece.Idu!));
        cell.SetText("Name", piece.LocalizationNameWithLv);
        cell.SetActive("equip_on", Equipment.GetEquipOnPosition(piece.Idu) != EquipController.InBag);
        cell.SetActive("point", RedPoints.IsNeedHandle("lord.gem.inlay." + piece.Idu));
        cell.SetListener(() => UIGemSetBag.Show(piece.Idu!));
        var hasGems = Gems.GetOwnedGems().Count > 0;
        cell.GetWidget<XList>("GemList").Fill(Enumerable.Range(1, LordEquipData.GemSlotCount), (socket, slot) =>
        {
            var isUnlocked = EquipController.CheckEquipGemIsUnlock(piece, slot);
            socket.SetSpriteOrHide("icon", isUnlocked ? piece.GetGemInSlot(slot) : "");
            socket.SetActive("lock", !isUnlocked);
            socket.SetActive("add", isUnlocked && piece.GetGemInSlot(slot).Length == 0);
            socket.GetWidget<Sprite>("add").SetGrey(!hasGems);
        });
    }

    private void UpdateUI()
    {
        var pieces = Equipment.GetLordEquipOn(ELordEquipType.ALL, static (a, b) => a.Site - b.Site)
            .Concat(Equipment.GetLordEquipBag(ELordEquipType.ALL, static (a, b) => b.Lv - a.Lv))
            .Where(static piece => EquipController.GetGemUnlockCount(piece) > 0).ToList();
        List("equipList").Fill(pieces, ShowPiece);
        SetActive("equipListNoTip", pieces.Count == 0);
        UpdateGems();
        xSubObject("SetBtn").SetGuidePoint(RedPoints.IsNeedHandle("lord.gem.inlay"));
        xSubObject("SyntBtn").SetGuidePoint(RedPoints.IsNeedHandle("lord.gem.synthetic"));
    }
}
