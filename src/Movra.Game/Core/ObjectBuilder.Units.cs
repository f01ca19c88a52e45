namespace Movra.Game;

public sealed partial class ObjectBuilder
{
    /// <summary>The actor that stands for one side of a battle.</summary>
    public static SceneObject CreateEmptyActor(ACTOR_LIFE life, JsonTree props)
    {
        var go = new SceneObject(props.GetString("name") is { Length: > 0 } name ? name : "empty_actor");
        SceneObjectEx.SetParent(go, life == ACTOR_LIFE.DONT_DELETE ? GlobalManager.root : GlobalManager.sceneRoot);
        InitStore(go, props);
        go.CheckAddComponent<FormationController>();
        return go;
    }

    public IEnumerator CreateMonsterAsync(SceneObject master, JsonTree prop, Vector3 pos = default,
        Quaternion? orient = null)
    {
        prop.prototype ??= ConfigManager.GetConfig("monster", prop.GetString("id"));
        CalMonsterProp(prop);
        return CreateXObjectAsync(master, prop, pos, orient);
    }

    /// <summary>
    /// Builds a battle unit of a side from the unit's tree, behind which stands its configuration row.
    /// </summary>
    public IEnumerator CreateXObjectAsync(SceneObject master, JsonTree heroProp, Vector3 pos = default,
        Quaternion? orient = null)
    {
        var table = heroProp.ContainsKey("wave_monster_factor") ? "monster" : "hero";
        var ps = UnitTree(master, heroProp, id => ConfigManager.GetConfig(table, id), BattleLocalUIDGenerator.NextUID);
        if (ps.GetString("res_path").Length == 0)
            Log.Info("create xobject res path null" + ps.GetString("id"));
        var load = this.StartStepRoutine<SceneObject>(LoadXObjectResourceAsync(ps, pos, orient ?? Quaternion.Identity));
        yield return load.routineHandle;
        if (load.Value is not { } unit)
            yield break;
        InitXObject(master, unit, ps, pos, orient ?? Quaternion.Identity);
        yield return unit;
    }

    /// <summary>As <see cref="CreateXObjectAsync"/>, at once; null when it can't be built.</summary>
    public SceneObject? CreateXObject(SceneObject master, JsonTree heroProp, Vector3 pos, Quaternion orient)
    {
        try
        {
            var ps = UnitTree(master, heroProp, HeroOrMonster, BattleLocalUIDGenerator.NextUID);
            var unit = LoadXObjectResource(ps, pos, orient);
            if (unit != null)
                InitXObject(master, unit, ps, pos, orient);
            return unit;
        }
        catch (Exception e)
        {
            Log.Error(e.Message);
            return null;
        }
    }

    /// <summary>Builds a unit that only shows what a record tells.</summary>
    public IEnumerator CreateXViewObjectAsync(SceneObject master, JsonTree heroProp, Vector3 pos = default,
        Quaternion? orient = null)
    {
        var ps = UnitTree(master, heroProp, HeroOrMonster, LocalUIDGenerator.NextUID);
        var load = this.StartStepRoutine<SceneObject>(LoadXObjectResourceAsync(ps, pos, orient ?? Quaternion.Identity));
        yield return load.routineHandle;
        if (load.Value is not { } unit)
            yield break;
        InitXViewObject(master, unit, ps, pos, orient ?? Quaternion.Identity);
        yield return unit;
    }

    /// <summary>As <see cref="CreateXViewObjectAsync"/>, at once.</summary>
    public SceneObject? CreateXViewObject(SceneObject master, JsonTree heroProp, Vector3 pos, Quaternion orient)
    {
        var ps = UnitTree(master, heroProp, HeroOrMonster, LocalUIDGenerator.NextUID);
        var unit = LoadXObjectResource(ps, pos, orient);
        if (unit != null)
            InitXViewObject(master, unit, ps, pos, orient);
        return unit;
    }

    public void DestroyXObject(SceneObject unit) => EngineObject.Destroy(unit);

    private static JsonTree? HeroOrMonster(string id) =>
        ConfigManager.GetConfig("hero", id) ?? ConfigManager.GetConfig("monster", id);

    /// <summary>The unit's own values over the caller's, over those of the configuration.</summary>
    private static JsonTree UnitTree(SceneObject master, JsonTree heroProp, Func<string, JsonTree?> rowOf,
        Func<string> newUid)
    {
        var ps = new JsonTree { prototype = heroProp };
        if (heroProp.prototype is null && heroProp.GetString("id") is { Length: > 0 } id)
            heroProp.prototype = rowOf(id);
        if (ps.GetString("uid").Length == 0)
        {
            ps.SetString("uid", newUid());
            ps.FreezeKey("uid");
        }
        ps.SetString("camp", SceneObjectEx.CampOf(master));
        ps.SetObject("actor", master);
        return ps;
    }
}
