namespace Movra.Game;

public sealed partial class ObjectBuilder
{
    /// <summary>Creates the object that represents one side of a battle.</summary>
    public static SceneObject CreateEmptyActor(ACTOR_LIFE life, JsonTree props)
    {
        var actor = new SceneObject(props.GetString("name") is { Length: > 0 } name ? name : "empty_actor");
        SceneObjectEx.SetParent(actor, life == ACTOR_LIFE.DONT_DELETE ? GlobalManager.root : GlobalManager.sceneRoot);
        InitStore(actor, props);
        actor.CheckAddComponent<FormationController>();
        return actor;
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
        var unitProps = CreateUnitProps(master, heroProp, id => ConfigManager.GetConfig(table, id),
            BattleLocalUIDGenerator.NextUID);
        if (unitProps.GetString("res_path").Length == 0)
            Log.Info("create xobject res path null" + unitProps.GetString("id"));
        var load = this.StartStepRoutine<SceneObject>(
            LoadXObjectResourceAsync(unitProps, pos, orient ?? Quaternion.Identity));
        yield return load.routineHandle;
        if (load.Value is not { } unit)
            yield break;
        InitXObject(master, unit, unitProps, pos, orient ?? Quaternion.Identity);
        yield return unit;
    }

    /// <summary>
    /// Synchronous version of <see cref="CreateXObjectAsync"/>. Returns null if the unit can't be created.
    /// </summary>
    public SceneObject? CreateXObject(SceneObject master, JsonTree heroProp, Vector3 pos, Quaternion orient)
    {
        try
        {
            var unitProps = CreateUnitProps(master, heroProp, FindUnitRow, BattleLocalUIDGenerator.NextUID);
            var unit = LoadXObjectResource(unitProps, pos, orient);
            if (unit != null)
                InitXObject(master, unit, unitProps, pos, orient);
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
        var unitProps = CreateUnitProps(master, heroProp, FindUnitRow, LocalUIDGenerator.NextUID);
        var load = this.StartStepRoutine<SceneObject>(
            LoadXObjectResourceAsync(unitProps, pos, orient ?? Quaternion.Identity));
        yield return load.routineHandle;
        if (load.Value is not { } unit)
            yield break;
        InitXViewObject(master, unit, unitProps, pos, orient ?? Quaternion.Identity);
        yield return unit;
    }

    /// <summary>Synchronous version of <see cref="CreateXViewObjectAsync"/>.</summary>
    public SceneObject? CreateXViewObject(SceneObject master, JsonTree heroProp, Vector3 pos, Quaternion orient)
    {
        var unitProps = CreateUnitProps(master, heroProp, FindUnitRow, LocalUIDGenerator.NextUID);
        var unit = LoadXObjectResource(unitProps, pos, orient);
        if (unit != null)
            InitXViewObject(master, unit, unitProps, pos, orient);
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
        var unitProps = new JsonTree { prototype = heroProp };
        if (heroProp.prototype is null && heroProp.GetString("id") is { Length: > 0 } id)
            heroProp.prototype = findRow(id);
        if (unitProps.GetString("uid").Length == 0)
        {
            unitProps.SetString("uid", newUid());
            unitProps.FreezeKey("uid");
        }
        unitProps.SetString("camp", SceneObjectEx.GetCamp(master));
        unitProps.SetObject("actor", master);
        return unitProps;
    }
}
