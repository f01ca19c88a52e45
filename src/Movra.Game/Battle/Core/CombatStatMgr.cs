namespace Movra.Game;

/// <summary>
/// Counts the damage and healing by each unit in a battle, and the damage it takes. What summoned units do counts for
/// the unit that summoned them.
/// </summary>
public sealed class CombatStatMgr
{
    private JsonTree m_combatStat = new();

    public static CombatStatMgr instance { get; } = new();

    /// <summary>
    /// Adds up the statistics of all units in a battle report. Summoned units are only included in the health.
    /// </summary>
    public static JsonTree __GetCombatStatTotalInfo(JsonTree records)
    {
        var units = records.Values.OfType<JsonTree>().ToList();
        var summons = units.SelectMany(static unit =>
            unit.GetSubJsonTree("s", JsonTree.Empty)!.Values.OfType<JsonTree>()).ToList();
        var health =
            units.Sum(static unit =>
                unit.GetInt("init_hp") is var initialHp and > 0 ? initialHp : unit.GetInt("max_hp"));
        return JsonTree.Create(
            "damage", Sum(units, "dmg"), "heal", Sum(units, "heal"), "restore", Sum(units, "restore"),
            "hp", Sum(units, "hp") + Sum(summons, "hp"), "e_damage", Sum(units, "e_dmg"),
            "max_hp", health + Sum(summons, "max_hp"));

        static int Sum(List<JsonTree> list, string key) => list.Sum(unit => unit.GetInt(key));
    }

    public void StartCombat() => m_combatStat = new JsonTree();

    /// <summary>Resets the statistics. Creates a new tree, because callers may still be using the old one.</summary>
    public void EndCombat(int useTime) => m_combatStat = new JsonTree();

    public JsonTree GetCombatStat() => m_combatStat;

    public void PushCombatDamage(string attackerUID, string targetUID, int damageType, int value)
    {
        if (value == 0)
            return;
        AddCombatStat(attackerUID, "dmg", value);
        AddCombatStat(targetUID, "be_dmg", value);
    }

    public void PushCombatHeal(string healerUID, string targetUID, int value) =>
        AddCombatStat(healerUID, "heal", value);

    public void AddCombatStat(string uid, string type, int value)
    {
        if (GetCombatStatInfo(uid) is not { } entry)
        {
            Log.Error($"AddCombatStat not found,attacker_uid {uid}, type {type},val {value}");
            return;
        }
        var stat = GetOrAddBranch(entry, type);
        stat.AddInt("val", value);
        stat.AddInt("n", 1);
    }

    /// <summary>
    /// Returns a unit's statistics, or its summoner's if the unit was summoned. Returns null for an unknown unit.
    /// </summary>
    public JsonTree? GetCombatStatInfo(string uid)
    {
        var battle = GlobalManager.instance.currentBattleState;
        if (battle?.GetHeroProp(uid) is not { } properties)
            return null;
        var side = GetOrAddBranch(
            GetOrAddBranch(m_combatStat, properties.GetString("camp") == battle.aPlayerCamp ? "1" : "2"),
            "hero");
        if (side.TryGetValue(uid, out var existing))
            return (JsonTree?)existing;
        if (properties.GetBool("is_summon"))
            return GetCombatStatInfo(properties.GetString("summoner_uid"));
        var entry = JsonTree.Create(
            "id", properties.GetString("id"), "lv", properties.GetInt("level"), "level_show",
            properties.GetInt("level_show"),
            "star", properties.GetInt("star"), "quality", properties.GetInt("quality"), "sub_quality",
            properties.GetInt("sub_quality"));
        side[uid] = entry;
        return entry;
    }

    public void SetCombatResult(bool success, SceneObject aPlayer, SceneObject bPlayer)
    {
        m_combatStat.SetString("winner", success ? "1" : "2");
        foreach (var (key, side) in new[] { ("1", aPlayer), ("2", bPlayer) })
        {
            GetOrAddBranch(m_combatStat, key).SetString("uid", side.GetPropController().GetString("uid"));
            GetOrAddBranch(m_combatStat, key).SetString("name",
                side.GetPropController().GetString("name") is { Length: > 0 } name
                    ? name
                    : BattleMgr.instance.GetMainlineBPlayerHead(side));
            GetOrAddBranch(m_combatStat, key).SetString("head", BattleMgr.instance.GetPlayerHead(side));
        }
    }

    private static JsonTree GetOrAddBranch(JsonTree tree, string key)
    {
        if (tree.GetSubJsonTree(key) is not { } branch)
            tree[key] = branch = new JsonTree();
        return branch;
    }
}
