namespace Movra.Game;

public sealed partial class ObjectBuilder
{
    /// <summary>
    /// Creates the model of a unit. If the unit has a mount, the model is placed on the mount, and the mount is
    /// returned.
    /// </summary>
    public SceneObject? LoadXObjectResource(JsonTree unitProps, Vector3 pos, Quaternion orient)
    {
        var path = GetModelPath(unitProps);
        var template = ResourceManager.Load<Template>(path);
        if (template == null)
        {
            Log.Error("res==null " + path);
            return null;
        }
        var mountPath = unitProps.GetString("ride_path");
        return PlaceOnMount(template.Instantiate(), pos, orient, path, mountPath,
            mountPath.Length == 0 ? null : ResourceManager.Load<Template>(mountPath));
    }

    private IEnumerator LoadXObjectResourceAsync(JsonTree unitProps, Vector3 pos, Quaternion orient)
    {
        var path = GetModelPath(unitProps);
        var load = this.StartStepRoutine<Template>(ResourceManager.LoadAssetAsync<Template>(path));
        yield return load.routineHandle;
        if (load.Value is not { } template)
        {
            Log.Error($"w.Value==null {path} ps:{unitProps}");
            yield break;
        }
        Template? mount = null;
        var mountPath = unitProps.GetString("ride_path");
        if (mountPath.Length > 0)
        {
            load = this.StartStepRoutine<Template>(ResourceManager.LoadAssetAsync<Template>(mountPath));
            yield return load.routineHandle;
            mount = load.Value;
        }
        yield return PlaceOnMount(template.Instantiate(), pos, orient, path, mountPath, mount);
    }

    /// <summary>
    /// Returns the path of a unit's model. For battles that aren't shown, this is a simpler model, if there is one.
    /// </summary>
    internal static string GetModelPath(JsonTree unitProps)
    {
        var path = unitProps.GetString("res_path");
        return BattleMgr.instance.isNoGraphics && AssetStore.Current.Has<Template>(path + "_server")
            ? path + "_server"
            : path;
    }

    private static SceneObject PlaceOnMount(SceneObject unit, Vector3 pos, Quaternion orient, string path,
        string mountPath, Template? mount)
    {
        unit.CheckAddComponent<AssetBundleRef>().Init(path);
        unit.SetPosition(pos);
        unit.SetOrientation(orient);
        if (mountPath.Length == 0)
            return unit;
        if (mount == null)
        {
            Log.Error("w.Value==null " + mountPath);
            return unit;
        }
        var mountObject = mount.Instantiate();
        if (mountObject.FindDeep("Ride_On") is not { } seat)
        {
            Log.Error($"the mount {mountPath} has no Ride_On");
            EngineObject.Destroy(mountObject);
            return unit;
        }
        seat.CheckAddComponent<AssetBundleRef>().Init(mountPath);
        SceneObjectEx.SetParent(unit, seat);
        return mountObject;
    }
}
