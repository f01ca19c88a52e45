namespace Movra.Game;

public partial class ZubPropController
{
    private const string City = "maincity", Lord = "lord", Wall = "wall_data";

    /// <summary>
    /// The event fired after a resync. It contains all data of the player, for features that keep some of it outside
    /// the property store.
    /// </summary>
    public const string Resynced = "caught_up";

    /// <summary>
    /// The sections that a resync updates: what the player owns or has claimed. Others contain times counted from the
    /// sign-in, or are requested by their screens.
    /// </summary>
    private static readonly string[] s_ownedSections =
    [
        "user_info", "bagView", Lord, "soldier_list", "soldier_formation", "techView", "genius", "genius_page",
        "heroView", "hero_slot_view", "fettersView", "stamina", "re_st", "task_data", "growth_stat", "highAttack",
        "alchemy_data", "crystal", "login_days_fn", "churchView.water", "churchView.soul_list", "pokedex", Wall,
        "ladyInfo", "dungeonView", "TaskView", "sevenTaskView1", "sevenTaskView2",
    ];

    /// <summary>Sections that the server always sends as a whole when they change.</summary>
    private static readonly string[] s_pushedSections = ["shelter_data", "mainCityBuff", "friendList", "groupActivity",
        "jail_num", "impeachView"];

    /// <summary>
    /// Updates the property store from the complete data of the player. Only values that differ are written, because
    /// open screens react to every change.
    /// </summary>
    public void ApplyResync(JsonTree data)
    {
        var changes = new JsonTree();
        foreach (var section in s_ownedSections)
            if (data.GetObject(section) is { } value)
                FindChanges(section, m_propCtrl.GetObject(section), value, changes);
        foreach (var section in s_pushedSections)
            if (data.GetObject(section) is var value
                && JsonTree.ToText(value) != JsonTree.ToText(m_propCtrl.GetObject(section)))
                changes[section] = value;
        Log.Info($"resynced with the server: {string.Join(' ', changes.Keys)}");
        if (!changes.IsEmpty)
            m_propCtrl.UpdatePropertySet(changes);
        if (data.GetSubJsonTree(City) is { } city
            && JsonTree.ToText(city) != JsonTree.ToText(m_propCtrl.GetObject(City)))
        {
            var buildings = Object.GetZubCityController();
            buildings.SetMainCityData(city);
            buildings.CheckBuildStarTipLv();
        }
        Object.FireEvent(Resynced, data);
    }

    private static void FindChanges(string path, object? current, object? received, JsonTree changes)
    {
        // The lord's section and the wall's also contain values that aren't part of this data, so only the received
        // keys are compared. If a key contains a dot, which would be read as a path, the whole tree is replaced.
        if (current is JsonTree old && received is JsonTree tree
            && (path is Lord or Wall ? tree.Keys : old.Keys.Union(tree.Keys)).ToList() is var keys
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
