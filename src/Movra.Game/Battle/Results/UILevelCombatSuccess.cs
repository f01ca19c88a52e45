namespace Movra.Game;

/// <summary>The result screen after a victory. The title, the stars and the loot appear one after the other.</summary>
public class UILevelCombatSuccess : ResultScreen
{
    public const string Screen = "LevelCombatSuccessUI";
    private const float StepSeconds = 0.2f;

    /// <summary>
    /// Whether the player has passed the level after which a finished task no longer sends him back to the city.
    /// </summary>
    private static bool CanContinueCampaign =>
        Campaign.IsPassLevel(MainlineController.Rules.GetString("barrier_go_on"));

    private static bool IsTaskDone => Player.GetTaskController().mainTaskObj?.fn == TaskObj.Complete;

    public static void ShowUI(JsonTree data) => UIMgr.instance.ShowUI(Screen, data);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        UIMgr.instance.PlaySound("sound/Battle_Win", SoundVolumeSetting);
        GuideActionManager.ForceAddClickRect("btn_battle_confirm", xSubObject("FuncBtns/OK"));
        SetActive("FuncBtns", false);
        PopIn(xSubObject("SuccessWithStarLevel"), 2, StepSeconds);
        Reveal(e.ps);
        TriggerGuide("EnterView", "view_battle_win");
    }

    public override void OnClose(XEvent e)
    {
        // Opens the level's puzzle after each victory until the player has taken its reward, which is given only once.
        if (!GlobalManager.isQuitting && GlobalManager.main_actor != null && viewData != null
            && Player.GetPropController().GetInt("jiemi_game_open") == 1)
            foreach (var (id, row) in ConfigManager.GetConfig("jiemi_reward") ?? JsonTree.Empty)
                if (row is JsonTree puzzle && puzzle.GetString("trigger") is { Length: > 0 } level
                    && level == viewData.GetString("index")
                    && Player.GetPropController().GetInt("jiemi_taken." + id) == 0)
                    UIOpenRecordMgr.instance.AddWaitOpenUI($"PhyGame_{id}UI", null);
        base.OnClose(e);
    }

    public override void RetureCity()
    {
        if (!CanContinueCampaign && IsTaskDone)
            BackCity();
        else
            base.RetureCity();
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("FuncBtns/OK", RetureCity);
        OnTap("FuncBtns/Back", BackCity);
    }

    private void Reveal(JsonTree result)
    {
        const float Start = 0.3f;
        var timeline = ResetTimeline();
        var stars = result.GetInt("star");
        var list = xWidget<XList>("ItemList");
        SetActive("StarLevel", stars > 0);
        foreach (var (i, slot) in xSubObject("StarLevel").GetSubObjects().Index())
        {
            var star = slot.Need("star");
            star.SetActive(false);
            if (i < stars)
                Schedule(Start + i * 0.1f, () => PopIn(star, 2, StepSeconds));
        }
        var loot = JsonTree.ToID_CountArray(result.GetSubJsonTree("item_list", JsonTree.Empty)!);
        var previousExp = GlobalManager.instance.currentBattleState?.battleTempData.GetInt("lord_exp") ?? 0;
        if (result.GetInt("lord_exp") > previousExp)
            loot.Add(new ID_Count("EXP_L", result.GetInt("lord_exp") - previousExp));
        SetActive("Content", loot.Count > 0);
        list.Clear();
        var lootStart = Start + stars * 0.1f + 0.8f;
        foreach (var (i, item) in loot.Index())
            Schedule(lootStart + (i + 1) * StepSeconds, () =>
            {
                var box = list.AddElement(layout: true)!.Object;
                ShowItem(box, item);
                PopIn(box, 2, StepSeconds);
                UIMgr.instance.PlaySound("sound/battle_loot", SoundVolumeSetting);
            });
        Schedule(lootStart + 0.5f, ShowButtons);
        timeline.Begin();

        void Schedule(float seconds, Action act) => timeline.AddDelayedAction(seconds, null, (_, _) => act());
    }

    private void ShowButtons()
    {
        SetActive("FuncBtns", true);
        SetActive("FuncBtns/Back", CanContinueCampaign && IsTaskDone
            && GlobalManager.instance.currentState?.name == "mainline");
        xButton("FuncBtns/OK").SetTextKey(
            GlobalManager.instance.isPlaybackBattle ? "word_return" : CanContinueCampaign ? "word_CC" : "s_ok");
        TriggerGuide("RegisteredControl", "btn_battle_confirm");
    }
}
