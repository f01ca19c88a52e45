/*
 * Shows a hero that the player has just received, either at once through Show or after other
 * screens through ShowInQueue. Draw reads the arguments, fills in the hero's texts and starts
 * PlayEntrance, which keeps the details hidden until Cheer reveals them. OnClose stops the
 * animations, runs the caller's callback and passes the next linked hero to the queue. Several
 * heroes therefore appear one after another, each with its own callback.
 */
namespace Movra.Game;

/// <summary>Presents a new hero: after a flash of light, the figure grows to full size and cheers.</summary>
public class UIShowLotteryHero : HeroDialog
{
    private const string Screen = "ShowLotteryHeroUI", ContinueControl = "btn_tavern_click_continue", NextKey = "next";

    /// <summary>
    /// Set from the arguments by Draw and cleared by OnClose, so that one showing invokes it at
    /// most once.
    /// </summary>
    private StdCallbackFunc? cb;

    public UIShowLotteryHero() => startsAtOnce = true;

    private XModelPreviewer xmodel => xWidget<XModelPreviewer>("heroMode");

    /// <param name="rewardCfg">Holds the hero's id as "hero_idu", or as "hero" if <paramref name="isStone"/> is set and
    /// <paramref name="isUseStone"/> isn't.</param>
    /// <param name="cb">Called when the screen closes.</param>
    public static void Show(JsonTree rewardCfg, bool isStone, StdCallbackFunc? cb, bool isUseStone) =>
        UIMgr.instance.ShowUI(Screen, Arguments(rewardCfg, isStone, cb, isUseStone));

    public static void ShowInQueue(JsonTree rewardCfg, bool isStone, StdCallbackFunc? cb, bool isUseStone) =>
        Enqueue(Arguments(rewardCfg, isStone, cb, isUseStone));

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        // When the game is quitting or the player's actor is gone, neither the callback nor the
        // next hero is processed.
        if (GlobalManager.isQuitting || GlobalManager.main_actor == null)
            return;
        StopAnimations();
        // The field is cleared before the call, because the callback may open this screen again
        // and store a new callback, which clearing afterwards would wipe out.
        var callback = cb;
        cb = null;
        callback?.Invoke();
        // The next hero brings its own "next" along: with A, B and C linked, closing A queues B,
        // which still holds C.
        if (Args.GetSubJsonTree(NextKey) is { } next)
            Enqueue(next);
        if (TaskController.isGuiding)
            foreach (var control in (ReadOnlySpan<string>)["btn_tavern_close", "btn_tavern_diamond_one",
                "btn_tavern_gold_one"])
                TriggerGuide("RegisteredControl", control);
        if (TaskManager.instance.waitTask?.IsOfType(TASK_SUB_TYPE.HERO_NUM) == true)
            Player.FireEvent(CommonEventName.Show_Close_Pub_Arrow, JsonTree.Create("isShow", true));
    }

    protected override void OnStart()
    {
        base.OnStart();
        // When the message about the conversion into soul stones closes while this screen is
        // active, this screen closes with it, so the player needn't dismiss both.
        UIMgr.instance.eventService.SetEventListener("ui_close", this, e =>
        {
            if (e.ps.GetString("ui_name") == "LotteryHeroToStoneUI" && IsActive())
                CloseUI();
        });
    }

    protected override void Draw()
    {
        cb = Args.GetObject("cb") as StdCallbackFunc;
        var id = Args.GetString(
            Args.GetBool("isStone") && !Args.GetBool("isUseStone") ? "rewardCfg.hero" : "rewardCfg.hero_idu");
        var row = Row("hero", id);
        // The stored quality of an owned hero takes precedence over the one in its row. It is 1 if
        // the source has none.
        var quality = (Heroes.GetHeroServerDataByID(id) ?? row).GetInt("quality", 1);
        PlaySound("Lottery_Start");
        GuideActionManager.ForceAddClickRect(ContinueControl, xSubObject("Close"));
        SetText("HeroName", $"{XColorTable.HeroQualityToBBCode(quality)}{Text(row.GetString("name"))}[-]");
        SetText("hero_type", HeroController.QualityToName(quality, true));
        SetText("HeroTitle", Text(row.GetString("title")));
        xWidget<Sprite>("talent").SetSpriteName(HeroController.GetHeroTalentIcon(row.GetInt("talent")));
        xWidget<Widget>("rays").Color = HeroController.GetHeroGradeColor(row.GetInt("grade"));
        ShowLegionSkills(row, quality);
        xmodel.PreviewModel(row.GetString("res_path"), row.GetFloat("scale", 1), new Vector3(0, -30, 0), "",
            "preview_reveal");
        PlayEntrance();
    }

    private static JsonTree Arguments(JsonTree rewardCfg, bool isStone, StdCallbackFunc? cb, bool isUseStone) =>
        JsonTree.Create("rewardCfg", rewardCfg, "isStone", isStone, "cb", cb, "isUseStone", isUseStone);

    private static void Enqueue(JsonTree hero)
    {
        // The queue holds only one entry for each screen, so further heroes are linked to the waiting entry by "next".
        var last = UIShowQueueMgr.instance.FindQueuedArguments(Screen);
        // Walks to the end of the chain to keep the order. If A is waiting, B becomes A's "next";
        // C then passes A and becomes B's "next". Linking C directly to A would lose B.
        while (last?.GetSubJsonTree(NextKey) is { } next)
            last = next;
        if (last is null)
            UIShowQueueMgr.instance.ShowUI(Screen, hero);
        else
            last[NextKey] = hero;
    }

    private void ShowLegionSkills(JsonTree row, int quality)
    {
        var maxQuality = Heroes.GetHeroGradeMaxQuality().GetInt(row.GetString("grade"));
        SetText("LegionSkillTitle", $"{Text("boss_legionSkills")}  ({Text("maxLevel_skill_tips1")})");
        // Zip pairs the skills at the current quality with those at quality 1 by position, so both
        // lists must have the same order. A skill that the hero's grade can unlock at its highest
        // quality with five stars shows its active lines; any other shows the active lines of
        // quality 1, followed by its locked lines.
        SetText("skillDesc",
            string.Concat(LegionSkill.GetHeroLegionSkills(row, quality).Zip(LegionSkill.GetHeroLegionSkills(row, 1),
                (skill, initialSkill) => skill.IsUnlocked(maxQuality, 5)
                    ? skill.ActiveLines()
                    : initialSkill.ActiveLines() + skill.LockedLines())).TrimEnd());
    }

    private void PlayEntrance()
    {
        // Ends what an earlier Draw may have left running, before the start values are set below.
        StopAnimations();
        var light = xWidget<Widget>("whiteLight");
        ShowDetails(false);
        xmodel.Object.SetScale(0);
        light.Alpha = 0;
        Tween.RotateBy(xSubObject("rays"), new Vector3(0, 0, -360), 40).Ease(Easing.Linear).Repeat(int.MaxValue);
        // The light starts to brighten at 0.2 and is full at 1.0. It then fades for 0.3 while the
        // figure grows for 0.5, so Cheer runs at about 1.5.
        Tween.Alpha(light.Object, 1, 0.8f).Delay(0.2f).Then(() =>
        {
            Tween.Alpha(light.Object, 0, 0.3f);
            Tween.Scale(xmodel.Object, Vector3.One, 0.5f).Then(Cheer);
        });
    }

    private void Cheer()
    {
        xmodel.PlayAnimation("Win");
        ShowDetails(true);
        foreach (var sparks in Object.GetComponentsInChildren<ParticleSystem>())
            sparks.Restart();
        // Triggered only now, because the guide's control is the "Close" object that Draw
        // registered, and ShowDetails has just made it visible.
        TriggerGuide("RegisteredControl", ContinueControl);
    }

    private void ShowDetails(bool isVisible)
    {
        foreach (var childName in (ReadOnlySpan<string>)["Close", "Header", "Skills"])
            SetActive(childName, isVisible);
    }

    private void StopAnimations()
    {
        // Must name every object that PlayEntrance animates. The rays in particular repeat
        // practically without end and stop only here.
        foreach (var childName in (ReadOnlySpan<string>)["whiteLight", "heroMode", "rays"])
            Tween.StopAll(xSubObject(childName));
    }
}
