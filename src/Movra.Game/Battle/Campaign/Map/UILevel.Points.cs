/*
 * Places a point for each level of the chosen chapter and decides what a tap on it or on the
 * battle button does. UpdateLevelMap sets chapterID, then UptateSetActivePoint rebuilds the
 * points, and ShowPoint stores the one to fight next in m_cur_level_point. That field steers the
 * battle button: with a point it leads through PlayStartSwordAni and SelectTeam to the fight,
 * without one to StartNextChapter. Progress is read from the campaign controller on each rebuild,
 * so a change shows only after another update.
 */
namespace Movra.Game;

// Shows the levels on the map and starts fights from there.
public partial class UILevel
{
    /// <summary>The value of "lord_lv" that marks a level as not released yet.</summary>
    private const int UnreleasedLevelMark = 99;

    /// <summary>
    /// Levels of any other type are drawn as boss levels.
    /// </summary>
    private const int NormalLevelType = 1;
    /// <summary>
    /// The size to which the "x" and "y" of the level rows refer. ShowPoint scales them from it to
    /// the picture's real size.
    /// </summary>
    private static readonly Vector2 s_mapSize = new(640, 1352);

    private string chapterID = "";
    /// <summary>
    /// Null if the chapter on the map doesn't contain a level to fight next.
    /// </summary>
    private SceneObject? m_cur_level_point;

    /// <summary>
    /// Joins the digits of the ID, so "CP12" gives 12. Parsing fails without a digit, so chapterID
    /// must be set first.
    /// </summary>
    private int chapterIndex => int.Parse([.. chapterID.Where(char.IsAsciiDigit)], CultureInfo.InvariantCulture);

    [Callable]
    public void UpdateLordHead() =>
        m_cur_level_point.FindWidget<XTextureWithMask>("head/icon")?.SetTextureBySpriteName(Lord.lordAvatar);

    public void UpdateLevelMap() => UpdateLevelMap(CampaignState.GetString("chapter"));

    /// <summary>
    /// Plays an animation in which a sword falls on a level, then opens the team selection. If the next level is
    /// locked, only shows the reason.
    /// </summary>
    public void PlayStartSwordAni(SceneObject point, string levelID)
    {
        const float DropHeight = 300, DropSeconds = 0.22f, RestSeconds = 0.6f;
        // Tests the player's next level, not levelID. The two differ only when debug mode starts
        // another level from its point.
        if (GetLockReason(Campaign.GetLatestLevel()) is { } reason)
        {
            ShowMessage(reason);
            return;
        }
        var sword = xSubObject("battleSword");
        SetActive("start_aniBg", true);
        sword.MutualActivate("baojian1");
        sword.SetPosition(point.GetPosition());
        // Setting the world position first yields the landing place in local coordinates, which
        // the tween needs. Only then is the sword raised, so that it falls back exactly onto the
        // point.
        var landingPosition = sword.Transform.LocalPosition;
        sword.Transform.LocalPosition += Vector3.UnitY * DropHeight;
        Tween.LocalPosition(sword, landingPosition, DropSeconds).Ease(Easing.InQuart).Then(() =>
        {
            sword.MutualActivate("baojian2");
            UIMgr.instance.PlaySound("sound/fx_blast", SoundVolumeSetting);
            DelayCall(RestSeconds, _ =>
            {
                HideSword();
                SelectTeam(levelID);
            }, "Error From UILevel.PlayStartSwordAni, ");
        });
    }

    public void SelectTeam(string levelID)
    {
        if (isDebug)
        {
            PreferenceStore.Current.SetInt("level_debug_time", (int)Time.Frame);
            PreferenceStore.Current.SetString("level_debug_level_id", levelID);
        }
        Campaign.ViewFormation(0, saved =>
        {
            // Saved heroes that the player no longer has are dropped, and positions are capped at
            // 8, so a saved 11 becomes 8.
            List<HeroInfo> team = [.. saved!.GetKeys().Select(Heroes.GetHeroByID).OfType<JsonTree>()
                .Select(hero =>
                    new HeroInfo { hero = hero, heroPos = Math.Min(8, saved.GetInt(hero.GetString("id"))) })];
            var monsters = MainlineController.GetMainlineMonsterData(levelID)
                .ConvertAll(static monster => new HeroInfo { hero = monster });
            UIDupTeam.ShowUI(team, monsters, UIDupTeam.TEAM_HERO_COUNT_MAX, Fight, enBattleType.mainLine);
            if (isDebug)
                UILevelDebug.ShowUI(levelID);
        }, false);

        // Turns the graphics off only after the server has accepted the fight. Otherwise the city would stay invisible
        // if the fight was refused.
        void Fight(JsonTree choice) => Campaign.AttackPreInfo(
            levelID, BattleContext.CampaignPk, 1, 1, UIDupTeam.GetTeam(),
            () => BattleMgr.instance.SetIsNoGraphics(choice.GetBool("skip")));
    }

    private static JsonTree GetLevelRow(string levelID) => MainlineController.GetLevelCfg(levelID) ?? JsonTree.Empty;

    /// <summary>Returns the reason why the player can't fight a level yet, or null if he can.</summary>
    private static string? GetLockReason(string levelID) =>
        GetLevelRow(levelID).GetInt("lord_lv") is var needed && Player.GetZubCityController().castleLevel >= needed
        ? null
        : needed == UnreleasedLevelMark ? "msg_barrier_locked"
        : Text("msg_unlock_castleLv", needed);

    private void UpdateLevelMap(string chapter)
    {
        // A chapter without levels leaves the map untouched, which also stops the debug buttons
        // from stepping onto an empty chapter.
        if (MainlineController.GetLevelIDs(chapter) is not [var first, ..])
            return;
        // Must be set before the lines below, because chapterIndex and UptateSetActivePoint read
        // it.
        chapterID = chapter;
        xLabel("CurChapter").Text = $"{Text("chapter_index", chapterIndex)}\n{Text("chapter_name_" + chapter)}";
        ShowTexture(xWidget<Picture>("AllCheckPoint/currentMap"),
            "texture/MainLine2DMap/" + GetLevelRow(first).GetString("ui_bk"));
        UptateSetActivePoint();
        UpdateQuickHangup();
        UpdateMiJingPile();
    }

    private void UptateSetActivePoint()
    {
        var latest = Campaign.GetLatestLevel();
        var points = xSubObject("ChapterPoints");
        var levels = MainlineController.GetLevelIDs(chapterID);
        // ShowPoint sets this only for the current level. Without the reset, a point of the
        // chapter shown before would remain and the battle button would start a fight from it.
        m_cur_level_point = null;
        points.MutualActivate("");
        // Starts with the last level, so that the figures of earlier levels are drawn in front of those of later ones.
        foreach (var (i, id) in levels.Index().Reverse())
        {
            // Counts from the end: of 10 levels the last is "0" and the first is "9". Names
            // therefore rise in the order in which points are cloned, and reused points keep the
            // right drawing order in chapters of other lengths.
            var name = (levels.Count - 1 - i).ToString(CultureInfo.InvariantCulture);
            var point = points.Find(name) ?? xSubObject("AllCheckPoint/point").Clone(points);
            point.Name = name;
            ShowPoint(point, id, id == latest);
        }
        // Has to follow the loop, which finds the point that carries the lord's head.
        UpdateLordHead();
        var next = m_cur_level_point;
        xLabel("checkPointName").Text = next == null ? "" : $"{NumberOf(latest)} {Text("barrier_name_" + latest)}";
        xButton("battleBtn").SetTextKey(next == null ? "word_nextChapter" : "word_StartBattle");
        OnTap("battleBtn", next == null ? StartNextChapter : () => PlayStartSwordAni(next, latest));
    }

    private static string NumberOf(string levelID) => MainlineController.GetDisplayNumber(GetLevelRow(levelID));

    private void ShowPoint(SceneObject point, string id, bool isLatest)
    {
        var row = GetLevelRow(id);
        var map = xWidget<Picture>("AllCheckPoint/currentMap");
        // In debug mode no level counts as passed, so a tap on any point leads to a fight instead
        // of the level's details.
        var (isPassed, isBoss) = (!isDebug && Campaign.IsPassLevel(id), row.GetInt("type") != NormalLevelType);
        var isCurrent = isLatest && !isPassed;
        if (isCurrent)
            m_cur_level_point = point;
        // An unreleased level stays visible if it is the current one, so that the player can tap
        // it and read why it is locked.
        point.SetActive(isCurrent || row.GetInt("lord_lv") != UnreleasedLevelMark);
        // The table measures "y" downwards from the top, hence the minus sign. On a map 1280 wide,
        // an "x" of 100 becomes 200.
        point.Transform.LocalPosition = new Vector3(
            (int)(map.Width / s_mapSize.X * row.GetFloat("x")),
            -(int)(map.Height / s_mapSize.Y * row.GetFloat("y")), 0);
        // The boss test comes first, so a beaten boss keeps its own sprite and only its grey
        // figure shows the win.
        point.GetWidget<Sprite>("level").SetSpriteName(
            isBoss ? "chapter_stop_boss" : isCurrent
                ? "chapter_stop_now"
                : isPassed ? "chapter_stop_won" : "chapter_stop_shut");
        point.GetWidget<Sprite>("boss").SetSpriteName(isBoss ? "chapter_figure_" + row.GetString("boss") : "null");
        point.GetWidget<Sprite>("boss").SetGrey(isPassed);
        point.Need("lord").SetActive(isCurrent && !isBoss);
        point.Need("head").SetActive(isCurrent);
        point.Need("sword").SetActive(isCurrent);
        point.Need("plate").SetActive(isCurrent || isBoss);
        point.GetWidget<Label>("plate/number").Text = NumberOf(id);
        point.GetWidget<Label>("debugShowLevelID").Text = isDebug ? id : isCurrent || isBoss ? "" : NumberOf(id);
        // If the castle level is high enough but earlier levels are still open, GetLockReason
        // returns null and the general text is shown.
        point.SetListener(() =>
        {
            if (isPassed)
                UILevelInfo.Show(chapterID, id);
            else if (isCurrent || isDebug)
                PlayStartSwordAni(point, id);
            else
                ShowMessage(GetLockReason(id) ?? "copy_notOpen");
        });
    }

    private void HideSword()
    {
        xSubObject("battleSword").MutualActivate("");
        SetActive("start_aniBg", false);
    }

    /// <summary>
    /// Shows the next chapter. If the player can't fight there yet, shows the reason and stays in this chapter, so that
    /// he can repeat its levels.
    /// </summary>
    private void StartNextChapter()
    {
        // Follows "next_id" of the last level won, because GetLatestLevel returns that won level
        // itself until the chapter changes.
        if (GetLockReason(GetLevelRow(Campaign.GetCurrentLevel()).GetString("next_id")) is { } reason)
            ShowMessage(reason);
        else
            IdleRewards.UpdateChapterFlag(_ =>
                IdleRewards.GetHangUpTime(_ => UICloudLoading.Show(true, _ => UpdateLevelMap())));
    }

    private void ShowOtherChapter(int step) => UpdateLevelMap($"CP{chapterIndex + step}");
}
