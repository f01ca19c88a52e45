namespace Movra.Game;

/// <summary>
/// Creates the data that describes the sides of a battle: the lord who leads a side, and its units as "heros".
/// </summary>
public static class BattleHelper
{
    private const int MaxLevel = 240;
    private const int MaxStars = 5;

    /// <summary>Creates the player's side for a level of the campaign.</summary>
    public static JsonTree InitMainlinePlayerPkData(JsonTree levelInfo, JsonTree team, JsonTree? guardHeroEffects)
    {
        var player = GlobalManager.main_actor!;
        var heroes = new JsonTree();
        foreach (var (key, value) in team)
        {
            if (value is not JsonTree member
                || player.GetHeroController().GetHeroByID(member.GetString("heroidu")) is not { } hero)
                continue;
            hero.SetInt("hero_pos", member.GetInt("hero_pos"));
            hero.SetSubJsonTree("skills", member.GetSubJsonTree("skills"));
            hero.SetInt("lv", member.GetInt("lv"));
            hero.SetSubJsonTree("guard_hero_effect",
                guardHeroEffects?.GetSubJsonTree(member.GetString("heroidu") + ".guard_hero_effect"));
            heroes[key] = hero;
        }
        return InitMainlineAplayerPkData(player.GetPropController().m_jsonTree,
            levelInfo.GetString("level_id"), heroes);
    }

    /// <summary>
    /// Creates the player's side. In the first two chapters, heroes use their rage skills early, so that new players
    /// get to see these skills.
    /// </summary>
    public static JsonTree InitMainlineAplayerPkData(JsonTree playerData, string levelID, JsonTree heroes)
    {
        var isFirstChapter = levelID.StartsWith("BR1_", StringComparison.Ordinal);
        var units = new JsonTree();
        foreach (var (key, value) in heroes)
        {
            var unit = HeroController.GetHeroProp((JsonTree)value!);
            if (isFirstChapter)
                unit.SetInt("n_cp.max_rage", unit.GetInt("n_cp.max_rage") / 4);
            units[key] = unit;
        }
        return JsonTree.Create(
            "uid", playerData.GetString("lord.uid", playerData.GetString("uid")),
            "name", playerData.GetString("lord.name", playerData.GetString("name")),
            "lv", playerData.GetInt("lv", playerData.GetInt("lord.lv")),
            "is_quick_use_active_skill", isFirstChapter || levelID.StartsWith("BR2_", StringComparison.Ordinal),
            "heros", units);
    }

    /// <summary>
    /// Creates the side with a level's monsters. The side is empty if the level's row in "spawn" has no wave.
    /// </summary>
    public static JsonTree InitLevelPkData(JsonTree levelCfg, int lordLv)
    {
        var wave = SpawnMgr.instance.GetSpawnList(levelCfg.GetString("spawn_id"), 0);
        var debugFactor = GlobalManager.main_actor == null
            ? null
            : GlobalManager.main_actor.GetMainlineController().levelDebugWaveFactor;
        var factor = debugFactor is { IsEmpty: false } ? debugFactor : wave?.monster_factor ?? new JsonTree();
        var level = levelCfg.GetInt("level") is var fixedLevel and not 0 ? fixedLevel : lordLv;
        var monsters = new JsonTree();
        foreach (var entry in wave?.hero_ids ?? [])
            for (var i = 0; i < entry.count; i++)
                monsters[LocalUIDGenerator.NextUID()] = JsonTree.Create(
                    "id", entry.id, "type", "monster", "level", level, "level_show", levelCfg.GetInt("level_show"),
                    "wave_monster_factor", factor);
        return JsonTree.Create("wave_monster_factor", factor, "heros", monsters);
    }

    /// <summary>Returns the data unchanged.</summary>
    public static JsonTree InitPkData(JsonTree data) => data;

    /// <summary>
    /// Raises the levels, qualities and stars of a side's heroes far above those of the other side, so that they win.
    /// </summary>
    public static JsonTree InitAiyingPKData(JsonTree data, JsonTree opponentData)
    {
        foreach (var hero in HeroesOf(data))
        {
            hero.SetInt("lv", Math.Min(MaxLevel, 2 * MaxOf("lv")));
            hero.SetInt("quality", Math.Min(HeroController.QualityCount, 2 * MaxOf("quality")));
            hero.SetInt("military_lv", MaxOf("military_lv"));
            hero.SetInt("star", Math.Min(MaxStars, 2 * MaxOf("star")));
        }
        return data;

        int MaxOf(string key) => HeroesOf(opponentData).Select(hero => hero.GetInt(key)).Append(1).Max();
    }

    /// <summary>Creates a side from the server's data about a fight in the arena.</summary>
    /// <param name="camp">1 for the player, 2 for the opponent.</param>
    public static JsonTree GetPlayerData(int camp, JsonTree data)
    {
        var heroes = new JsonTree();
        foreach (var hero in data.GetSubJsonTreeList($"campList.{camp}"))
            heroes[hero.GetString("heroid")] = FighterData.FromServer(hero);
        var lord = data.GetSubJsonTree($"lord.{camp}", JsonTree.Empty)!;
        return JsonTree.Create(
            "heros", heroes, "name", data.GetString($"names.{camp}"), "head", lord.GetString("fashion"),
            "uid", lord.GetString("uid"), "lv", lord.GetInt("lv"), "isnpc", lord.GetString("npc_id") != "");
    }

    private static IEnumerable<JsonTree> HeroesOf(JsonTree side) =>
        side.GetSubJsonTree("heros", JsonTree.Empty)!.Values.OfType<JsonTree>();
}
