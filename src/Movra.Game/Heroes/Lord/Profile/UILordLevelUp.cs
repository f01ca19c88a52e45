namespace Movra.Game;

/// <summary>Celebrates a new level of the lord, and lists the talent points and features that it unlocks.</summary>
public class UILordLevelUp : LordScreen
{
    private const int MaxDigits = 3;

    private List<string> m_unlock_ids = [];

    public UILordLevelUp() => (uiType, m_autoBringFront, initDepth) = (UI_TYPE.TOP, false, 5000);

    private static JsonTree NewFeatures => Features.GetUnlockFunctionByLordLv(Lord.level, true);

    public static void Show()
    {
        if (!TaskController.isGuiding && !PhyGameController.IsPhyGaming)
            UIShowQueueMgr.instance.ShowUI("LordLevelUpUI", null);
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        UpdateUI();
        ZubBridge.WithBackgroundRequests(static () => Player.Need<LordGeniusController>().GetLordGeniusInfo(null));
        PlaySound("hurrah");
        var fireworks = xWidget<XFireworks>("Fireworks");
        fireworks.HideAllAnimation();
        fireworks.Play();
        ArrowManager.RemoveArrow();
        GuideActionManager.ForceAddClickRect("btn_lordlv_return", xSubObject("ui"));
        GlobalManager.instance.guideMgr?.TriggerGuide("EnterView", "view_lord_lvup");
        PlaySound("Lord_levelup");
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        if (GlobalManager.main_actor == null)
            return;
        foreach (var id in NewFeatures.GetKeys())
            GlobalManager.instance.guideMgr?.TriggerGuide("FunUnlock", id);
        Player.FireEvent(CommonEventName.Show_Level_Arrow, JsonTree.Create("isShow", true));
        UIFlowNewFunction.Show(m_unlock_ids);
    }

    public void UpdateUI()
    {
        var level = Lord.level;
        for (var digitIndex = 0; digitIndex < MaxDigits; digitIndex++)
            Object.SetSpriteOrHide($"lv{digitIndex + 1}",
                $"{level}" is var text && digitIndex < text.Length ? "lord_lv" + text[digitIndex] : "");
        var points = ConfigManager.Table("kelda_genius_point").SubTrees()
            .FirstOrDefault(range => range.Row.GetInt("lv_low") <= level && level <= range.Row.GetInt("lv_up")).Row;
        SetText("talentPoint", $"+{points?.GetInt("genius") ?? 0}");

        m_unlock_ids = [.. NewFeatures.SubTrees()
            .Where(static feature => XStyleMgr.instance.CheckSpriteName(feature.Row.GetString("icon")))
                .Select(static feature => feature.Key)];
        SetActive("bg3", m_unlock_ids.Count > 0);
        // Also lists features without an icon of their own, if the menu button that leads to them has one. Only
        // features with their own icon are announced again when this screen closes.
        var shown = NewFeatures.GetKeys()
            .Where(id =>
                m_unlock_ids.Contains(id) || XStyleMgr.instance.CheckSpriteName(Features.GetFatherEnterIcon(id) ?? ""));
        List("FunctionList").Fill(shown, (cell, id) =>
        {
            cell.Need<UIFunctionButton>().SetButton(id, UIdir.RIGHT);
            // Replaces the button's own action, whose screen would open hidden behind this one.
            cell.OnTap("Icon", CloseUI);
        });
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("ui", CloseUI);
    }
}
