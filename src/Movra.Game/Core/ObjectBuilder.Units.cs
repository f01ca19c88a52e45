namespace Movra.Game;

public sealed partial class ObjectBuilder
{
    /// <summary>Creates the object that represents one side of a battle.</summary>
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
    /// Creates a unit for the side of a battle that <paramref name="master"/> represents. Values that are missing in
    /// <paramref name="heroProp"/> are taken from the unit's table row.
    /// </summary>
    public IEnumerator CreateXObjectAsync(SceneObject master, JsonTree heroProp, Vector3 pos = default,
        Quaternion? orient = null)
    {
        var table = heroProp.ContainsKey("wave_monster_factor") ? "monster" : "hero";
        var ps = CreateUnitProps(master, heroProp, id => ConfigManager.GetConfig(table, id),
            BattleLocalUIDGenerator.NextUID);
        if (ps.GetString("res_path").Length == 0)
            Log.Info("create xobject res path null" + ps.GetString("id"));
        var load = this.StartStepRoutine<SceneObject>(LoadXObjectResourceAsync(ps, pos, orient ?? Quaternion.Identity));
        yield return load.routineHandle;
        if (load.Value is not { } unit)
            yield break;
        InitXObject(master, unit, ps, pos, orient ?? Quaternion.Identity);
        yield return unit;
    }

    /// <summary>
    /// Synchronous version of <see cref="CreateXObjectAsync"/>. Returns null if the unit can't be created.
    /// </summary>
    public SceneObject? CreateXObject(SceneObject master, JsonTree heroProp, Vector3 pos, Quaternion orient)
    {
        try
        {
            var ps = CreateUnitProps(master, heroProp, FindUnitRow, BattleLocalUIDGenerator.NextUID);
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

    /// <summary>Creates a unit that only replays the recorded actions of a battle.</summary>
    public IEnumerator CreateXViewObjectAsync(SceneObject master, JsonTree heroProp, Vector3 pos = default,
        Quaternion? orient = null)
    {
        var ps = CreateUnitProps(master, heroProp, FindUnitRow, LocalUIDGenerator.NextUID);
        var load = this.StartStepRoutine<SceneObject>(LoadXObjectResourceAsync(ps, pos, orient ?? Quaternion.Identity));
        yield return load.routineHandle;
        if (load.Value is not { } unit)
            yield break;
        InitXViewObject(master, unit, ps, pos, orient ?? Quaternion.Identity);
        yield return unit;
    }

    /// <summary>Synchronous version of <see cref="CreateXViewObjectAsync"/>.</summary>
    public SceneObject? CreateXViewObject(SceneObject master, JsonTree heroProp, Vector3 pos, Quaternion orient)
    {
        var ps = CreateUnitProps(master, heroProp, FindUnitRow, LocalUIDGenerator.NextUID);
        var unit = LoadXObjectResource(ps, pos, orient);
        if (unit != null)
            InitXViewObject(master, unit, ps, pos, orient);
        return unit;
    }

    public void DestroyXObject(SceneObject unit) => EngineObject.Destroy(unit);

    private static JsonTree? FindUnitRow(string id) =>
        ConfigManager.GetConfig("hero", id) ?? ConfigManager.GetConfig("monster", id);

    /// <summary>
    /// Creates the properties of a unit. Its values come from <paramref name="heroProp"/> or, if they are missing
    /// there, from the table row.
    /// </summary>
    private static JsonTree CreateUnitProps(SceneObject master, JsonTree heroProp, Func<string, JsonTree?> findRow,
        Func<string> newUid)
    {
        var ps = new JsonTree { prototype = heroProp };
        if (heroProp.prototype is null && heroProp.GetString("id") is { Length: > 0 } id)
            heroProp.prototype = findRow(id);
        if (ps.GetString("uid").Length == 0)
        {
            ps.SetString("uid", newUid());
            ps.FreezeKey("uid");
        }
        ps.SetString("camp", SceneObjectEx.GetCamp(master));
        ps.SetObject("actor", master);
        return ps;
    }
}
