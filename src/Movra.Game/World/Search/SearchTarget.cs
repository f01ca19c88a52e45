namespace Movra.Game;

/// <summary>A row of the table "search": a kind of resource, a type of monster, or lairs.</summary>
internal sealed record SearchTarget(string Key, int Type, string Name, int MaxLevel)
{
    /// <summary>
    /// The id with which other screens select this target, and which is saved with the player's last search.
    /// </summary>
    public string IdText => Type == EnumKingdom.TYPE_MONSTER ? Name[(Name.IndexOf('_') + 1)..] : Name;

    public int TypeId => Type switch
    {
        EnumKingdom.TYPE_RES => (int)Enum.Parse<ResType>(Name),
        EnumKingdom.TYPE_MONSTER => short.Parse(IdText, CultureInfo.InvariantCulture),
        _ => 0,
    };

    public string Title => Localization.Get(Type switch
    {
        EnumKingdom.TYPE_RES => $"res_point_{TypeId}",
        EnumKingdom.TYPE_MONSTER => Name,
        _ => "dungeon_function_1",
    });

    /// <summary>The name of the sprite that represents the target on the map.</summary>
    public string Image => Type == EnumKingdom.TYPE_MONSTER
        ? WorldController.GetMonsterCfg(TypeId, 1) is { } monster ? monster.GetString("res_path") + "_stand_01" : ""
        : StringPool.Get(MapMgr.instance.GetTileIdByBuildType((MAP_TP)Type, TypeId));

    /// <param name="monsters">The types of monsters that live in the kingdom.</param>
    public static List<SearchTarget> GetAvailable(ICollection<string> monsters) =>
    [
        .. ConfigManager.GetConfig("search").Rows()
            .Select(entry => new SearchTarget(
                entry.Id, entry.Row.GetInt("type"), entry.Row.GetString("name"),
                    entry.Row.GetInt(GlobalManager.IS_ANCIENT ? "ancient_lv" : "lv")))
            .Where(target => target.Type != EnumKingdom.TYPE_MONSTER || monsters.Contains(target.IdText)),
    ];
}
