namespace Movra.Game;

public static partial class WeakGuideManager
{
    private const int LeaderStatus = 9, UsualTeamSize = 3;

    private static HeroController Heroes => Player.GetHeroController();

    private static bool HasAlliance =>
        Store.GetSubJsonTree("group") is { IsEmpty: false } && Player.GetUnionController().isJoinUnion;

    /// <summary>
    /// Whether the player has joined an alliance, but hasn't moved the castle there yet. False for the alliance's
    /// leader.
    /// </summary>
    public static bool CheckFstJoinUnion() => CheckHasUnion() && !Player.GetUnionController().isMoveCastle;

    /// <summary>Whether the player belongs to an alliance without being its leader.</summary>
    public static bool CheckHasUnion() => HasAlliance && Player.GetUnionController().status < LeaderStatus;

    public static bool CheckFstPkArena() => Store.GetInt("arena_attack") == 0;

    public static bool CheckFstPkArenaEnd() => CheckFstPkArena();

    private static bool IsConditionMet(JsonTree row) => row.GetString("checkMethod") switch
    {
        "" => true,
        "checkNotLed" => !UIWorldMap.isLedToSearch,
        "checkFstLordEquip" =>
            Store.GetSubJsonTree("lord.equip_on") is { IsEmpty: true }
                && Store.GetSubJsonTree("lord.equip_bag") is { IsEmpty: false },
        "checkFstUpStarHero" => Heroes.GetHeroNumByStar(2) == 0 && Heroes.Any(Heroes.CanStarUp),
        "checkFstUnlockArena" => IsUnlocked("CROSS_ARENA"),
        "checkFormation" => UIDupTeam.GetTeamIds().Count < UsualTeamSize && Heroes.ownHerosCount >= UsualTeamSize,
        "checkFormationParams" => NumberParameterOf(row) is var size && UIDupTeam.GetTeamIds().Count == size - 1
            && Heroes.ownHerosCount >= size,
        "checkDupChangeChapter" => HasFinishedFirstChapter(),
        "checkHeroGuideDialog" => _guideHero.GetString("heroId") != "",
        "checkLottery" => NumberParameterOf(row) == lastLotteryType,
        "checkResetHero" => _lastResetHero == 1,
        "checkFormationChangeHero" => CanImproveLineUp(row),
        "checkFstCreateUnion" => HasAlliance && Player.GetUnionController().status == LeaderStatus,
        "checkFstJoinUnion" => CheckFstJoinUnion(),
        "checkNoUnion" => !HasAlliance,
        "checkSummon" => IsUnlocked("HERO") && Heroes.ownHerosCount > 1
            && Heroes.GetNoActivateHeros(Heroes.CanSummon).Count > 0,
        "checkFirstLevel" => IsUnlocked("BARRIERALL") && Heroes.ownHerosCount > 1
            && !Player.GetMainlineController().IsPassLevel(MainlineController.FirstLevel),
        "checkBuildHire" =>
            Player.GetZubCityController().CanBuyBuildQueue
                && Player.GetZubItemController().GetItemCount("BUILD_HIRE") > 0,
        "checkMuster" => Player.GetZubCityController().GetBuildListInfoById(EnumBuildName.Camp_infantry)
            .Any(static camp => camp.GetSubJsonTree("train")?.GetInt("time") <= TimeMgr.instance.GetTimeStamp()),
        "checkShouldBind" => Player.FindAccountController()?.ShouldBind == true,
        _ => false,
    };

    private static bool IsUnlocked(string feature) => Player.GetFeatureController().CheckFeatureIsUnlock(feature);

    private static int NumberParameterOf(JsonTree row) => GuideObj.ListAsTree(row, "checkParam")?.GetInt("0") ?? 0;

    private static bool HasFinishedFirstChapter() => Store.GetString("dungeonView.chapter") == "CP1"
        && Store.GetString("dungeonView.dungeon") is { Length: > 0 } won
        && MainlineController.GetLevelCfg(won)?.GetString("next_id") is { Length: > 0 } next
        && MainlineController.GetLevelCfg(next)?.GetString("chapter") is not (null or "CP1");

    /// <summary>
    /// Whether the last hero of the line-up is at level 1 and the line-up can be improved. Sets "nextStep" to the id of
    /// the hint that shows how: entry 1 of "actionParam" adds a hero, entry 0 replaces the last one.
    /// </summary>
    private static bool CanImproveLineUp(JsonTree row)
    {
        if (GetLineUp() is not [.., var last] team || last.GetInt("lv") != 1)
            return false;
        var hasFreePosition = team.Count < UIAdjustTeam.TEAM_HERO_COUNT_MAX;
        if (!hasFreePosition && !(GetHeroesOutsideLineUp() is [var best, ..] && best.GetInt("lv") > 1))
            return false;
        row["nextStep"] = GuideObj.TextAt(row, "actionParam", hasFreePosition ? 1 : 0);
        return true;
    }

    private static List<JsonTree> GetLineUp() => Heroes.SortUnLockHero().FindAll(IsInLineUp);

    private static List<JsonTree> GetHeroesOutsideLineUp() =>
        Heroes.SortUnLockHero().FindAll(static hero => !IsInLineUp(hero));

    private static bool IsInLineUp(JsonTree hero) =>
        Player.GetMainlineController().teamCacheForGuaji.ContainsKey(hero.GetString("id"));
}
