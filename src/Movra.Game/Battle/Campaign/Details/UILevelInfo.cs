namespace Movra.Game;

/// <summary>
/// Shows a level that the player has won, the next one, or an elite version, with its rewards. The player can fight it
/// and, after a victory, sweep it, which means to win it without a fight.
/// </summary>
public class UILevelInfo : CampaignScreen
{
    private const int MaxRewards = 8, Stars = 3, MaxSweeps = 10;

    private string m_levelID = "";
    private JsonTree dungeonViewData = JsonTree.Empty;

    private JsonTree Level => MainlineController.GetLevelCfg(m_levelID) ?? JsonTree.Empty;

    private bool IsElite => MainlineController.GetChapterType(m_levelID) == "elite";

    /// <summary>The stamina for a fight. The first victory in a normal level is free.</summary>
    private int StaminaCost => IsElite || Campaign.IsPassLevel(m_levelID)
        ? MainlineController.GetRewardRow(m_levelID).GetInt("P_win") : 0;

    private int TimesLeft => Math.Max(0,
        (ConfigManager.GetConfig("barrier_general", IsElite ? 2 : MainlineController.MainLine)
            ?.GetInt("free_time") ?? 0)
        - dungeonViewData.GetInt($"dayoff.no_.{m_levelID}.num"));

    public static void Show(string chapter_id, string level_id) =>
        IdleRewards.GetHangUpTime(reply => Show(chapter_id, level_id, reply));

    public static void Show(string chapter_id, string level_id, JsonTree dungeonViewData) => UIMgr.instance.ShowUI(
        "LevelInfoUI", JsonTree.Create("chapter_id", chapter_id, "level_id", level_id, "dungeonView", dungeonViewData));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        dungeonViewData = e.ps.GetSubJsonTree("dungeonView") ?? Campaign.m_mainlineProp ?? JsonTree.Empty;
        ShowLevel(e.ps.GetString("level_id"));
        GuideActionManager.ForceAddClickRect("btn_enter_dungeon", xSubObject("BattleBtn"));
        TriggerGuide("EnterView", "view_stagedetail");
    }

    public void UpdateLevelInfo()
    {
        var level = Level;
        xLabel("title").SetTextKey(IsElite ? "copy_eliteMode" : "copy_normalMode");
        ShowTexture(xWidget<Picture>("LeftInfo/mapTexture"), "texture/MainLine2DMap/" + level.GetString("ui_bk"));
        var strongest = MainlineController.GetMainlineMonsterData(m_levelID)
            .MaxBy(static monster => monster.GetInt("sword"));
        xWidget<Sprite>("enemy").SetSpriteName(strongest?.GetString("icon") ?? "null");
        ShowItems("rewards", [.. GetFirstVictoryGoods().Concat(MainlineController.GetDrops(m_levelID))
            .Append(new ID_Count("HEP", MainlineController.GetRewardRow(m_levelID).GetInt("hero_exp")))
                .Take(MaxRewards)]);
        SetText("sweepItems", Items.GetItemCount(MainlineController.SweepTicket));
        xLabel("challengeTimes").SetInt(TimesLeft);
        xLabel("stamina").Text = WidgetEx.FormatOwnedAndNeeded(Lord.stamina, StaminaCost);
        xLabel("levelName").SetTextKey("barrier_name_" + m_levelID);
        xLabel("levelDesc").SetTextKey("barrier_desc_" + m_levelID);
        xButton("FormBtn").SetTextKey(IsElite ? "copy_normalMode" : "copy_eliteMode");
        xButton("SweepManyBtn").SetText(Text("level_sweep_times", Math.Clamp(TimesLeft, 1, MaxSweeps)));
        foreach (var button in (ReadOnlySpan<string>)["BattleBtn", "SweepBtn", "SweepManyBtn"])
            xWidget<Widget>(button).SetGrey(TimesLeft < 1);
        UpdateStarNum(dungeonViewData.GetInt("star." + m_levelID));
        SetActive("BossChest", MainlineController.GetRewardRow(m_levelID).GetSubJsonTree("boss") is { IsEmpty: false }
            && dungeonViewData.GetInt("star." + m_levelID) > 0
            && Campaign.m_mainlineProp?.GetInt("boss_reward." + m_levelID) == 0);
        SetActive("Pre", GetNeighbourLevel(-1) != "");
        SetActive("Next", GetNeighbourLevel(1) != "");
    }

    public void UpdateStarNum(int starNum)
    {
        for (var i = 1; i <= Stars && starNum is >= 0 and <= Stars; i++)
            xWidget<Sprite>($"Star/{i}").SetSpriteName(i <= starNum ? "star" : "star_gray");
    }

    public void SelectTeam()
    {
        if (!CheckCost(TimesLeft, 1, StaminaCost))
            return;
        var level = m_levelID;
        Campaign.ViewFormation(0, saved =>
        {
            var team = new JsonTree();
            foreach (var hero in saved!.GetKeys().Select(Heroes.GetHeroByID).OfType<JsonTree>())
                team[hero.GetString("id")] = hero;
            UIAdjustTeam.ShowAdjustTeamUIByHeroList(
                team, UIAdjustTeam.TEAM_HERO_COUNT_MAX,
                () =>
                {
                    UIDupTeam.lastParams = null;
                    Campaign.AttackPreInfo(level, BattleContext.CampaignPk, 1, 1, UIAdjustTeam.GetTeam(), null);
                },
                null, enBattleType.mainLine, 0, level);
        }, false);
    }

    public void Sweep(int sweepItemCount, int sweepNum, int needStamina, int remainSweepCount)
    {
        if (!CheckCost(remainSweepCount, sweepNum, needStamina))
            return;
        if (sweepItemCount >= sweepNum)
            StartSweep();
        else
            UIBuyItemTip.Show(MainlineController.SweepTicket, sweepNum, StartSweep);

        void StartSweep() => UISweepsLevelReward.Show(m_levelID, sweepNum);
    }

    [Callable]
    public void SweepTimes(int times)
    {
        if (dungeonViewData.GetInt("star." + m_levelID) == 0)
            ShowMessage("level_win_first");
        else
            Sweep(Items.GetItemCount(MainlineController.SweepTicket), times, times * StaminaCost, TimesLeft);
    }

    /// <summary>
    /// Called after a sweep and at midnight. Reloads the level's data, because the number of attempts left has changed.
    /// </summary>
    [Callable]
    public void OnSwept() => IdleRewards.GetHangUpTime(reply =>
    {
        dungeonViewData = reply;
        UpdateLevelInfo();
    });

    protected override void OnStart()
    {
        base.OnStart();
        Player.GetPropController().SetPropertyChangeEventListener(
            "bagView.item_list." + MainlineController.SweepTicket, this, _ => UpdateLevelInfo());
        Player.GetPropController().SetPropertyChangeEventListener("stamina", this, _ => UpdateLevelInfo());
        Listen(ZubActivityController.NewDay, OnSwept);
        OnTap("AddStamina", UIUseStamina.Show);
        OnTap("BattleBtn", SelectTeam);
        OnTap("SweepBtn", () => SweepTimes(1));
        OnTap("SweepManyBtn", () => SweepTimes(Math.Clamp(TimesLeft, 1, MaxSweeps)));
        OnTap("FormBtn", () => ShowLevel(Level.GetString("twin")));
        OnTap("BossChest", () => Campaign.GetDungeonBossReward(m_levelID, _ => UpdateLevelInfo()));
        OnTap("Pre", () => ShowLevel(GetNeighbourLevel(-1)));
        OnTap("Next", () => ShowLevel(GetNeighbourLevel(1)));
    }

    /// <summary>Returns whether the player has enough attempts and stamina. Shows a message if not.</summary>
    private static bool CheckCost(int timesLeft, int attempts, int staminaCost)
    {
        var messageKey = timesLeft < attempts ? "msg_code_812" : Lord.stamina < staminaCost ? "level_no_stamina" : null;
        if (messageKey is not null)
            ShowMessage(messageKey == "msg_code_812"
                ? Localization.Join(Text(messageKey), Text("attempts_left", timesLeft)) : messageKey);
        return messageKey is null;
    }

    /// <summary>Returns what the first victory adds to the rewards, if the player hasn't won the level yet.</summary>
    private List<ID_Count> GetFirstVictoryGoods() => dungeonViewData.GetInt("star." + m_levelID) > 0 ? []
        : JsonTree.ToID_CountArray(
            MainlineController.GetRewardRow(m_levelID).GetSubJsonTree("first", JsonTree.Empty)!);

    private void ShowLevel(string level)
    {
        m_levelID = level;
        UpdateLevelInfo();
    }

    /// <summary>
    /// Returns the previous or next level of the same difficulty, or an empty string if the player hasn't won it.
    /// </summary>
    private string GetNeighbourLevel(int offset)
    {
        var normal = MainlineController.GetBarrierIdBySort(Level.GetInt("sort") + offset);
        return !Campaign.IsPassLevel(normal)
            ? ""
            : IsElite ? MainlineController.GetLevelCfg(normal)!.GetString("twin") : normal;
    }
}
