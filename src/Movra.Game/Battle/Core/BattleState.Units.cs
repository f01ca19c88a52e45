using System.Text;

namespace Movra.Game;

// Manages the two sides, their units and the corpses.
public abstract partial class BattleState
{
    private readonly Dictionary<string, JsonTree> m_heroPropList = [];
    private readonly List<SceneObject?> m_corpseList = [];
    private readonly StringBuilder battleDebugInfo = new();
    private string m_aPlayerCamp = "";
    private string m_bPlayerCamp = "";

    public SceneObject? aPlayer { get; private set; }

    public SceneObject? bPlayer { get; private set; }

    public FormationController? aPlayerFormation { get; private set; }

    public FormationController? bPlayerFormation { get; private set; }

    /// <summary>The value of the property "camp" that side A's units have.</summary>
    public string aPlayerCamp => CampOf(aPlayer, ref m_aPlayerCamp);

    public string bPlayerCamp => CampOf(bPlayer, ref m_bPlayerCamp);

    /// <summary>Copies of the units' properties from the beginning of the fight.</summary>
    public Dictionary<string, JsonTree> HeroPropListCopy { get; } = [];

    public SceneObject? GetAPlayer() => aPlayer;

    public SceneObject? GetBPlayer() => bPlayer;

    public bool IsAPlayerHero(SceneObject unit) => aPlayerFormation != null && aPlayerFormation.IsMyHero(unit);

    public bool IsBPlayerHero(SceneObject unit) => bPlayerFormation != null && bPlayerFormation.IsMyHero(unit);

    public FormationController? GetFormationController(SceneObject unit) =>
        IsAPlayerHero(unit) ? aPlayerFormation : IsBPlayerHero(unit) ? bPlayerFormation : null;

    public SceneObject? GetMasterPlayer(SceneObject unit) => IsAPlayerHero(unit) ? aPlayer : bPlayer;

    /// <param name="camp">"1" for side A; anything else for side B.</param>
    public SceneObject? GetHero(string heroID, string camp) =>
        (camp == "1" ? aPlayerFormation : bPlayerFormation)?.GetHero(heroID);

    public SceneObject? GetHeroByUID(string uid) =>
        aPlayerFormation?.GetHeroByUID(uid) ?? bPlayerFormation?.GetHeroByUID(uid);

    /// <summary>Returns side A's units, followed by side B's.</summary>
    public IEnumerable<SceneObject> AllUnits() =>
        Enumerable.Concat(UnitsOf(aPlayerFormation), UnitsOf(bPlayerFormation));

    /// <summary>Stores a unit's properties by its uid. Does nothing if that uid already has properties.</summary>
    public void AddHeroProp(JsonTree properties) => m_heroPropList.TryAdd(properties.GetString("uid"), properties);

    public JsonTree? GetHeroProp(string uid)
    {
        if (!m_heroPropList.TryGetValue(uid, out var properties))
            Log.Error($"can not found hero uid:{uid}, hero_count:{m_heroPropList.Count} ");
        return properties;
    }

    public JsonTree? GetHeroCopyProp(string uid)
    {
        if (!HeroPropListCopy.TryGetValue(uid, out var properties))
            Log.Error("can not found hero uid:" + uid);
        return properties;
    }

    public void ClearHeroPropList()
    {
        m_heroPropList.Clear();
        HeroPropListCopy.Clear();
    }

    public List<SceneObject?> GetEnemyHeroList(SceneObject unit) =>
        (SceneObjectEx.GetCamp(unit) == aPlayerCamp ? bPlayerFormation : aPlayerFormation)?.GetHeros() ?? [];

    /// <summary>Returns the nearest enemy that can be targeted, at any distance.</summary>
    public SceneObject? FindEnemy(SceneObject unit)
    {
        SceneObject? nearest = null;
        var min = float.MaxValue;
        foreach (var enemy in GetEnemyHeroList(unit))
        {
            if (!enemy.IsTrackable())
                continue;
            var distance = Vector3.DistanceSquared(unit.GetPosition(), enemy!.GetPosition());
            if (distance < min)
                (nearest, min) = (enemy, distance);
        }
        return nearest;
    }

    /// <summary>Returns the enemies within a distance that can be targeted, or null if there are none.</summary>
    public List<SceneObject>? FindEnemys(SceneObject unit, float distance)
    {
        List<SceneObject>? found = null;
        foreach (var enemy in GetEnemyHeroList(unit))
            if (enemy.IsTrackable() && Vector3.Distance(unit.GetPosition(), enemy!.GetPosition()) <= distance)
                (found ??= []).Add(enemy!);
        return found;
    }

    /// <summary>
    /// Returns the living units of both sides within a radius. Differences in height are ignored, and distances are
    /// rounded.
    /// </summary>
    public List<SceneObject> OverlapSphere(Vector3 point, float radius) =>
        [.. AllUnits()
            .Where(unit => !unit.IsDead() && MathF.Round(GridManager.DistanceXZ(point, unit.GetPosition())) <= radius)];

    /// <summary>Moves a unit to the other side.</summary>
    public void CaptureHero(SceneObject unit)
    {
        var combat = unit.GetCombatController();
        var oldCamp = combat.camp;
        var (from, to, camp) = oldCamp == aPlayerCamp
            ? (aPlayerFormation, bPlayerFormation, bPlayerCamp)
            : (bPlayerFormation, aPlayerFormation, aPlayerCamp);
        combat.SetCamp(camp);
        var props = unit.GetPropController();
        props.SetBool("is_captive", true);
        props.SetString("old_camp", oldCamp);
        from!.RemoveHero(unit);
        to!.AddHero(unit);
        unit.GetBehaviorController().RefreshEnemy(true);
    }

    /// <summary>The corpses on the battlefield, the oldest first.</summary>
    public List<SceneObject?> GetCorpseList() => m_corpseList;

    public SceneObject? CreateCorpse(Vector3 position)
    {
        if (ObjectBuilder.CreateCorpse(position) is not { } corpse)
            return null;
        Game.playbackRecorder.RecordCreateCorpse(position);
        m_corpseList.Add(corpse);
        if (m_corpseList.Count > ConfigManager.misc.GetInt("corpse_max_num", 10))
            DestroyCorpse(0);
        return corpse;
    }

    public void DestroyCorpse(SceneObject? corpse)
    {
        if (corpse == null)
            return;
        if (m_corpseList.IndexOf(corpse) is var index and >= 0)
        {
            Game.playbackRecorder.RecordDestroyCorpse(index);
            m_corpseList.RemoveAt(index);
        }
        ResourceObjectPool.instance.Free(corpse);
    }

    public void DestroyCorpse(int index) => DestroyCorpse(m_corpseList.ElementAtOrDefault(index));

    public void DestroyAllCorpse()
    {
        foreach (var corpse in m_corpseList)
        {
            if (corpse == null)
                Log.Error("corpse is null");
            ResourceObjectPool.instance.Free(corpse);
        }
        m_corpseList.Clear();
    }

    public void AddBattleDebugInfo(string text) =>
        battleDebugInfo.Append(text).Append(" frame:").Append(BattleTimeMgr.instance.frameCount).Append("\r\n");

    public string GetBattleDebugInfo() => battleDebugInfo.ToString();

    /// <summary>Sets the objects that stand for the two sides, and gives each a formation.</summary>
    protected void SetSides(SceneObject? a, SceneObject? b)
    {
        (aPlayer, bPlayer) = (a, b);
        aPlayerFormation = a == null ? null : a.CheckAddComponent<FormationController>();
        bPlayerFormation = b == null ? null : b.CheckAddComponent<FormationController>();
        m_aPlayerCamp = m_bPlayerCamp = "";
    }

    private static IEnumerable<SceneObject> UnitsOf(FormationController? formation) =>
        formation == null ? [] : formation;

    private static string CampOf(SceneObject? side, ref string cachedCamp) =>
        cachedCamp == "" && side != null ? cachedCamp = SceneObjectEx.GetCamp(side) : cachedCamp;
}
