namespace Movra.Game;

public partial class ZubPropController
{
    private const string City = "maincity", Lord = "lord", Wall = "wall_data";

    /// <summary>Features that keep more than the store take their part of the player's whole data.</summary>
    public const string Resynced = "caught_up";

    /// <summary>
    /// What the player owns or has claimed. Other sections count time from the sign-in, or are asked for by their
    /// screens.
    /// </summary>
    private static readonly string[] s_owned =
    [
        "user_info", "bagView", Lord, "soldier_list", "soldier_formation", "techView", "genius", "genius_page",
        "heroView", "hero_slot_view", "fettersView", "stamina", "re_st", "task_data", "growth_stat", "highAttack",
        "alchemy_data", "crystal", "login_days_fn", "churchView.water", "churchView.soul_list", "pokedex", Wall,
        "ladyInfo", "dungeonView", "TaskView", "sevenTaskView1", "sevenTaskView2",
    ];

    /// <summary>What the server tells as a whole when it changes.</summary>
    private static readonly string[] s_pushed = ["shelter_data", "mainCityBuff", "friendList", "groupActivity",
        "jail_num", "impeachView"];

    /// <summary>
    /// Takes what the player owns from his whole data. Only what differs is written and heard, as screens are open
    /// meanwhile.
    /// </summary>
    public void ApplyResync(JsonTree told)
    {
        var changes = new JsonTree();
        foreach (var section in s_owned)
            if (told.GetObject(section) is { } value)
                FindChanges(section, m_propCtrl.GetObject(section), value, changes);
        foreach (var section in s_pushed)
            if (told.GetObject(section) is var value
                && JsonTree.TextOf(value) != JsonTree.TextOf(m_propCtrl.GetObject(section)))
                changes[section] = value;
        Log.Info($"caught up with the server: {string.Join(' ', changes.Keys)}");
        if (!changes.IsEmpty)
            m_propCtrl.UpdatePropertySet(changes);
        if (told.GetSubJsonTree(City) is { } city
            && JsonTree.TextOf(city) != JsonTree.TextOf(m_propCtrl.GetObject(City)))
        {
            var buildings = Object.GetZubCityController();
            buildings.SetMainCityData(city);
            buildings.CheckBuildStarTipLv();
        }
        Object.FireEvent(Resynced, told);
    }

    private static void FindChanges(string path, object? kept, object? told, JsonTree changes)
    {
        // The lord's profile tells more of him than this, and notices wait beside the wall. A dot in a name would lead
        // elsewhere.
        if (kept is JsonTree old && told is JsonTree tree
            && (path is Lord or Wall ? tree.Keys : old.Keys.Union(tree.Keys)).ToList() is var keys
            && !keys.Exists(static key => key.Contains('.')))
        {
            foreach (var key in keys)
                FindChanges($"{path}.{key}", old.GetObject(key), tree.GetObject(key), changes);
        }
        else if (JsonTree.TextOf(kept) != JsonTree.TextOf(told))
        {
            changes[path] = told;
        }
    }
}
