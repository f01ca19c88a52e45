/*
 * Shows a hero's current and next quality side by side and runs the training that leads from one
 * to the other. UpdateAboutProgress reads the phase that fits the hero's progress and stores the
 * cost, the stock and the gain per step in fields. Train sends one request and plays a single
 * step, while AutoBreach first checks the stock and then replays each step of the reply in
 * startShowAni. Both end in EndTraining, which reloads the numbers and, if the reply reports a
 * breakthrough, replaces this screen with the one for the new quality.
 */
namespace Movra.Game;

/// <summary>Trains a hero for the next quality, either once or as often as the player's items allow.</summary>
public class UIHeroQualityBreach : HeroSheet
{
    private const int Once = 1, Automatic = 2, PhaseCount = 4;

    /// <summary>How much each step of training adds to the progress.</summary>
    private int train_add;

    /// <summary>The number of items that each step of training consumes.</summary>
    private int onceNeedCount;
    private string m_item = "";
    private int ownCount;

    /// <summary>How much progress is still missing.</summary>
    private int maxTimes;
    /// <summary>
    /// The hero's power when Draw last ran. Training leaves it unchanged, so that the next screen
    /// can compare the old power with the new.
    /// </summary>
    private int lastPower;
    private bool m_isPlaying;

    protected override int HeaderPosition => 1;

    private string heroId => Args.GetString("heroId");

    private JsonTree m_curHero => Heroes.GetHeroServerDataByID(heroId)!;

    public static void Show(string heroId, List<string>? heroIds, bool back_to_hero_info) => UIMgr.instance.ShowUI(
        "HeroQualityBreachUI",
        JsonTree.Create("heroId", heroId, "heroIds", heroIds, "back_to_hero", back_to_hero_info));

    /// <summary>
    /// Finds the phase of the training that a hero's progress is in. Returns the phase's row with its number as "area",
    /// or an empty tree if no phase includes the progress.
    /// </summary>
    public static JsonTree UpdataBreach(int quality, int breach)
    {
        // Searches from the highest phase down, so a progress on a shared limit belongs to the
        // later phase: if phase 2 ends at 50 and phase 3 starts at 50, then 50 gives 3. The row
        // becomes the prototype of a new tree, so "area" isn't written into the configuration.
        for (var phase = PhaseCount; phase >= 1; phase--)
            if (ConfigManager.GetConfig("hero_advance", $"{quality}_{phase}") is { } row
                && row.GetInt("lower_limit") <= breach && breach <= row.GetInt("upper_limit"))
                return new JsonTree { ["area"] = phase, prototype = row };
        return new JsonTree();
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        if (GlobalManager.main_actor != null)
            RefreshHero();
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(OnBagChanged, BagPath);
        OnTap("OnceBreachBtn", () => Train(Once));
        OnTap("BreachBtn", () => Train(Automatic));
        OnTap("AutoBreachBtn", AutoBreach);
    }

    protected override void Draw()
    {
        lastPower = m_curHero.GetInt("sword");
        EnableTraining(true);
        var quality = m_curHero.GetInt("quality", 1);
        UpdataLayout("LeftInfo", HeroController.GetHeroProp(m_curHero));
        UpdataLayout("RightInfo", PreviewUpgrade(m_curHero, quality + 1, 1));
        UpdateAboutProgress();
    }

    /// <summary>
    /// Fires the event that animates one step. A caller that waits for the end passes cb; Train
    /// doesn't wait and passes null.
    /// </summary>
    private static void PlayTrainingStep(int framesPerSecond, StdCallbackFunc? cb)
    {
        PlaySound("click_B16_useexp");
        UIFlowTip.FlowTip(Vector3.Zero, Text("H_Breach_tips5", 1));
        Player.FireEvent(CommonEventName.Show_Breach_Anim,
            JsonTree.Create("times", 1, "framesPerSecond", framesPerSecond, "cb", cb));
    }

    private void UpdataLayout(string side, JsonTree hero)
    {
        var attributes = Attributes(hero);
        SetText(side + "/QualityName", HeroController.QualityToName(hero.GetInt("quality"), true));
        // The level cap isn't among the filtered attributes, so it is put in front as a row of its
        // own.
        List(side + "/Layout").Fill(
            attributes.GetKeys().Where(static name => PropertyFormatMgr.IsShowProp(name, false))
                .Select(name => (Name: name, Value: Format(name, attributes.GetFloat(name))))
                .Prepend((Name: "word_LvUpperLimit", Value: $"{HeroController.GetHeroMaxLevel(hero)}")),
            static (row, attribute) =>
            {
                row.SetText("name", Text(attribute.Name));
                row.SetText("value", attribute.Value);
            });
    }

    private void UpdateAboutProgress()
    {
        var phase = UpdataBreach(m_curHero.GetInt("quality"), m_curHero.GetInt("brech"));
        train_add = phase.GetInt("train_add");
        // Without a cost table or a limit, the display and the other fields keep their previous
        // values; train_add has already been replaced.
        if (phase.GetSubJsonTree("train_consume") is not { } items || phase.GetInt("train_limit") == 0)
        {
            Log.Warning(phase.IsSubJsonTree("train_consume") ? "train_limit is 0" : "train_consume is null");
            return;
        }
        var item = m_item = items.GetKeys().LastOrDefault("");
        (onceNeedCount, ownCount) = (item.Length == 0 ? 0 : items.GetInt(item), Items.GetItemCount(item));
        ShowProgress(phase, m_curHero.GetInt("brech"));
        SetText("ItemCount", onceNeedCount);
        foreach (var icon in (ReadOnlySpan<string>)["OnceBreachBtn/ItemIcon", "labelContainer/ItemIcon"])
            xWidget<Sprite>(icon).SetSpriteName(item);
        // A phase without an item cost hides the item displays and offers "BreachBtn" instead,
        // which trains automatically without checking the stock.
        SetActive("ContainerTop", onceNeedCount != 0);
        SetActive("BtnInfo", onceNeedCount != 0);
        SetActive("BreachBtn", onceNeedCount == 0);
    }

    private void ShowProgress(JsonTree phase, int breach)
    {
        var limit = phase.GetInt("train_limit");
        // With a progress of 30 and a limit of 100, 70 is missing and the bar stands at 0.3.
        maxTimes = limit - breach;
        xWidget<ProgressBar>("Progress").Value = limit > 0 ? (float)breach / limit : 1;
        xLabel("Progress").Text = $"{breach}/{limit}";
        SetText("BreachChanceTip",
            "[FFE5C4]" + Text("H_Breach_tips2", $"{Green}{Text("H_Breach_probability_" + phase.GetInt("area"))}[-]"));
        SetText("label_curNum", ownCount);
    }

    private void Train(int type) => Heroes.BreachHero(type, heroId, lastPower, WhileOpen(reply =>
    {
        PlayTrainingStep(20, null);
        EndTraining(reply);
    }));

    private void AutoBreach()
    {
        // The test for 0 must come first, because the division follows. Owning 7 items at 3 per
        // step allows 2 steps; owning 2 allows none and leads to the shortage message.
        if (onceNeedCount == 0 || Math.Min(ownCount / onceNeedCount, maxTimes) <= 0)
        {
            ShowMessage(ownCount < onceNeedCount ? Shortage.GetNotEnoughMessage(m_item) : "msg_code_8");
            return;
        }
        // Read before the request, because m_curHero looks the hero up at each access and the
        // animation has to start from the old progress.
        var (quality, breach) = (m_curHero.GetInt("quality"), m_curHero.GetInt("brech"));
        Heroes.BreachHero(Automatic, heroId, lastPower,
            WhileOpen(reply => StartRoutine(startShowAni(reply, quality, breach))));
    }

    /// <summary>Plays an animation for each step of training that the server has carried out.</summary>
    private IEnumerator startShowAni(JsonTree reply, int quality, int breach)
    {
        EnableTraining(false);
        for (var step = 0; step < reply.GetInt("add_times"); step++)
        {
            var isPlayFinish = false;
            PlayTrainingStep(60, () => isPlayFinish = true);
            // Counts on locally from the old values: from a progress of 40 with a train_add of 5,
            // three steps show 45, 50 and 55. If no phase includes the new progress, the bar stays
            // as it was.
            ownCount = Math.Max(0, ownCount - onceNeedCount);
            if (UpdataBreach(quality, breach += train_add) is { IsEmpty: false } phase)
                ShowProgress(phase, breach);
            // Stops waiting if the hero's screen is closed, because the animation runs there and would never end.
            while (!isPlayFinish && UIMgr.instance.IsUIActive("HeroUI"))
                yield return null;
        }
        // Clears m_isPlaying so that changes of the bag update the numbers again; EndTraining then
        // replaces the counted values with the hero's actual data.
        EnableTraining(true);
        EndTraining(reply);
    }

    /// <summary>
    /// Updates the numbers after a change of the bag. Does nothing during the animation, which counts the items down
    /// itself.
    /// </summary>
    private void OnBagChanged()
    {
        if (!m_isPlaying)
            UpdateAboutProgress();
    }

    private void EndTraining(JsonTree reply)
    {
        UpdateAboutProgress();
        if (!reply.GetBool("break_flag"))
            return;
        CloseUI();
        UIHeroQualityUpgrade.Show(heroId, lastPower);
    }

    /// <summary>
    /// Also sets m_isPlaying, which makes OnBagChanged leave the fields alone that the animation is
    /// counting with.
    /// </summary>
    private void EnableTraining(bool isEnabled)
    {
        m_isPlaying = !isEnabled;
        xButton("AutoBreachBtn").SetEnabled(isEnabled);
        xButton("OnceBreachBtn").SetEnabled(isEnabled);
    }
}
