namespace Movra.Game;

public partial class ZubPropController
{
    private const string CitySection = "maincity", LordSection = "lord", WallSection = "wall_data";

    /// <summary>
    /// The event fired after all data of the player has been fetched again. Its arguments contain that data, for
    /// features that keep some of it outside the property store.
    /// </summary>
    public const string Resynced = "caught_up";

    /// <summary>
    /// Sections that a resync compares member by member: what the player owns or has claimed. Sections that contain
    /// times relative to the sign-in, or that screens request themselves, are left out.
    /// </summary>
    private static readonly string[] s_comparedSections =
    [
        "user_info", "bagView", LordSection, "soldier_list", "soldier_formation", "techView", "genius", "genius_page",
        "heroView", "hero_slot_view", "fettersView", "stamina", "re_st", "task_data", "growth_stat", "highAttack",
        "alchemy_data", "crystal", "login_days_fn", "churchView.water", "churchView.pro_time", "churchView.soul_list",
        "pokedex", WallSection, "ladyInfo", "dungeonView", "TaskView", "sevenTaskView1", "sevenTaskView2",
        "monster_lock_lv",
    ];

    /// <summary>
    /// Sections that are replaced as a whole. The server always sends them completely when they change.
    /// </summary>
    private static readonly string[] s_replacedSections =
    [
        "shelter_data", "mainCityBuff", "friendList", "groupActivity", "jail_num", "impeachView",
    ];

    /// <summary>
    /// Updates the property store from the complete data of the player. Only values that differ are written, because
    /// open screens react to every change.
    /// </summary>
    public void ApplyResync(JsonTree data)
    {
        var changes = new JsonTree();
        foreach (var section in s_comparedSections)
            if (data.GetObject(section) is { } value)
                FindChanges(section, m_propCtrl.GetObject(section), value, changes);
        foreach (var section in s_replacedSections)
            if (data.GetObject(section) is var value
                && JsonTree.ToText(value) != JsonTree.ToText(m_propCtrl.GetObject(section)))
                changes[section] = value;
        Log.Info($"resynced with the server: {string.Join(' ', changes.Keys)}");
        if (!changes.IsEmpty)
            m_propCtrl.UpdatePropertySet(changes);
        if (data.GetSubJsonTree(CitySection) is { } city
            && JsonTree.ToText(city) != JsonTree.ToText(m_propCtrl.GetObject(CitySection)))
        {
            var buildings = Object.GetZubCityController();
            buildings.SetMainCityData(city);
            buildings.CheckBuildStarTipLv();
        }
        Object.FireEvent(Resynced, data);
    }

    private static void FindChanges(string path, object? current, object? received, JsonTree changes)
    {
        // The sections of the lord and the wall also contain values from other sources, so only the received keys are
        // compared. If a key contains a dot, the whole tree is replaced, because the key would be read as a path.
        if (current is JsonTree old && received is JsonTree tree
            && (path is LordSection or WallSection ? tree.Keys : old.Keys.Union(tree.Keys)).ToList() is var keys
            && !keys.Exists(static key => key.Contains('.')))
        {
            foreach (var key in keys)
                FindChanges($"{path}.{key}", old.GetObject(key), tree.GetObject(key), changes);
        }
        else if (JsonTree.ToText(current) != JsonTree.ToText(received))
        {
            changes[path] = received;
        }
    }
}
