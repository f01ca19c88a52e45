namespace Movra.Game;

/// <summary>
/// Loads a model for a screen, and the mount that it rides, if any. Owns both. Calls the callback when everything is
/// loaded; if loading fails or is cancelled, ends in <see cref="IWaitForLoad.STATE.ERROR"/> instead.
/// </summary>
public sealed class XLoadModel(SceneObject? parentNode, string res_path, float scale, string ride_path, bool shadow,
    XUIEventCallback? cb)
    : IWaitForLoad
{
    private readonly EngineResourceOwner<SceneObject> m_ride = new();
    private readonly EngineResourceOwner<SceneObject> m_object = new();
    private bool m_cancelled;

    /// <summary>Creates a placeholder that loads no model.</summary>
    public XLoadModel() : this(null, "", 1, "", false, null)
    {
    }

    public SceneObject? model => m_object.value;

    public SceneObject? ride => m_ride.value;

    /// <summary>The root of the loaded objects: the mount, or the model if there is no mount.</summary>
    public SceneObject? value => ride ?? model;

    /// <summary>The scale at which the screen wants to show the model.</summary>
    public float scale { get; } = scale;

    /// <summary>
    /// Destroys the loaded objects. An object that is still loading is destroyed as soon as it is complete.
    /// </summary>
    public void Cancel()
    {
        m_cancelled = true;
        m_object.Dispose();
        m_ride.Dispose();
    }

    public override IEnumerator StartLoad()
    {
        state = STATE.LOADING;
        var parent = parentNode;
        if (ride_path.Length > 0)
        {
            var mountCreation = Create(parent, ride_path);
            yield return mountCreation.routineHandle;
            if (!TryOwn(m_ride, mountCreation.Value, ride_path))
                yield break;
            parent = ride!.FindSubObjectRecursive("Ride_On");
        }
        if (res_path.Length == 0)
        {
            Fail("there is no model to load");
            yield break;
        }
        var modelCreation = Create(parent, res_path);
        yield return modelCreation.routineHandle;
        if (!TryOwn(m_object, modelCreation.Value, res_path))
            yield break;
        model!.CheckAddComponent<AssetBundleRef>().Init(res_path);
        if (shadow)
            yield return Create(model, ObjectBuilder.SHADOW_RES).routineHandle;
        if (m_cancelled)
        {
            SetCancelled();
            yield break;
        }
        cb?.Callback(JsonTree.Empty);
        state = STATE.LOADED;
    }

    private static StepRoutine<SceneObject> Create(SceneObject? parent, string path) =>
        ObjectBuilder.instance.StartStepRoutine<SceneObject>(ObjectBuilder.instance.CreateTemplateAsync(parent, path));

    private bool TryOwn(EngineResourceOwner<SceneObject> owner, SceneObject? created, string path)
    {
        if (m_cancelled)
        {
            EngineObject.Destroy(created);
            SetCancelled();
            return false;
        }
        if (created == null)
        {
            Fail("fail to find prefab " + path);
            return false;
        }
        owner.Own(created);
        return true;
    }
}
