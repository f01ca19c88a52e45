namespace Movra.Game;

public sealed partial class ObjectBuilder
{
    /// <summary>Makes a unit's model, sitting on its mount if it has one; then the mount is what is returned.</summary>
    public SceneObject? LoadXObjectResource(JsonTree ps, Vector3 pos, Quaternion orient)
    {
        var path = ModelPath(ps);
        var template = ResourceManager.Load<Template>(path);
        if (template == null)
        {
            Log.Error("res==null " + path);
            return null;
        }
        var ride = ps.GetString("ride_path");
        return Mount(template.Instantiate(), pos, orient, path, ride,
            ride.Length == 0 ? null : ResourceManager.Load<Template>(ride));
    }

    private IEnumerator LoadXObjectResourceAsync(JsonTree ps, Vector3 pos, Quaternion orient)
    {
        var path = ModelPath(ps);
        var load = this.StartStepRoutine<Template>(ResourceManager.LoadAssetAsync<Template>(path));
        yield return load.routineHandle;
        if (load.Value is not { } template)
        {
            Log.Error($"w.Value==null {path} ps:{ps}");
            yield break;
        }
        Template? mount = null;
        var ride = ps.GetString("ride_path");
        if (ride.Length > 0)
        {
            load = this.StartStepRoutine<Template>(ResourceManager.LoadAssetAsync<Template>(ride));
            yield return load.routineHandle;
            mount = load.Value;
        }
        yield return Mount(template.Instantiate(), pos, orient, path, ride, mount);
    }

    /// <summary>A battle that isn't shown does with simpler models, where there are any.</summary>
    internal static string ModelPath(JsonTree ps)
    {
        var path = ps.GetString("res_path");
        return BattleMgr.instance.isNoGraphics && AssetStore.Current.Has<Template>(path + "_server")
            ? path + "_server"
            : path;
    }

    private static SceneObject Mount(SceneObject unit, Vector3 pos, Quaternion orient, string path, string ride,
        Template? mount)
    {
        unit.CheckAddComponent<AssetBundleRef>().Init(path);
        unit.SetPosition(pos);
        unit.SetOrientation(orient);
        if (ride.Length == 0)
            return unit;
        if (mount == null)
        {
            Log.Error("w.Value==null " + ride);
            return unit;
        }
        var made = mount.Instantiate();
        if (made.FindDeep("Ride_On") is not { } seat)
        {
            Log.Error($"the mount {ride} has no Ride_On");
            EngineObject.Destroy(made);
            return unit;
        }
        seat.CheckAddComponent<AssetBundleRef>().Init(ride);
        SceneObjectEx.SetParent(unit, seat);
        return made;
    }
}
