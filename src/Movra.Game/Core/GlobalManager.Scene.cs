namespace Movra.Game;

public sealed partial class GlobalManager
{
    private static Camera? m_mainCamera;
    private static CameraController? m_cameraController;

    /// <summary>The camera that shows the scene, or null if there is none.</summary>
    public static Camera? mainCamera
    {
        get
        {
            if (m_mainCamera == null)
                m_mainCamera = GameHost.Current.Scenes.FindWithTag("MainCamera")?.GetComponent<Camera>()
                    ?? RepairMainCamera();
            return m_mainCamera;
        }
    }

    public static CameraController cameraController
    {
        get
        {
            if (m_cameraController == null)
                m_cameraController = mainCamera!.Object.CheckAddComponent<CameraController>();
            return m_cameraController;
        }
    }

    /// <summary>
    /// Returns the object at a path that starts at the top level. Creates the objects that are missing on the path.
    /// </summary>
    public static SceneObject CheckCreateSceneObject(string path)
    {
        SceneObject? current = null;
        foreach (var name in path.Split('/', StringSplitOptions.RemoveEmptyEntries))
            current = (current is null ? GameHost.Current.Scenes.Find("/" + name) : current.Find(name))
                ?? new SceneObject(name, current);
        return current ?? throw new ArgumentException("a path has at least one name", nameof(path));
    }

    /// <summary>
    /// Finds or creates <see cref="sceneRoot"/>, the parent of the objects that the game adds to the current scene.
    /// </summary>
    internal static void EnsureSceneRoot() => sceneRoot = CheckCreateSceneObject("/SceneRoot");

    /// <summary>Creates an object from a template. Returns null if the template doesn't exist.</summary>
    public static SceneObject? CreateTemplate(SceneObject? parent, string path, bool resetLocal = true)
    {
        if (LoadTemplate(path) is not { } template)
            return null;
        var created = template.Instantiate();
        SceneObjectEx.SetParent(created, parent, resetLocal);
        return created;
    }

    /// <summary>
    /// Creates an object from a template, with a position and rotation in the world. If the position is zero and there
    /// is no rotation, the object is placed at its parent's origin. Returns null if the template doesn't exist.
    /// </summary>
    public static SceneObject? CreateTemplate(SceneObject? parent, string path, Vector3 pos, Quaternion orient) =>
        LoadTemplate(path) is { } template ? ObjectBuilder.Instantiate(template, parent, pos, orient) : null;

    public static SceneObject CreateEmptyObject(SceneObject? parent, string name)
    {
        var created = new SceneObject(name);
        SceneObjectEx.SetParent(created, parent);
        return created;
    }

    public static void DestoryAllChildren(SceneObject parent) => parent.DestroyAllChildren();

    public SceneObject? FindObject(string path) => GameHost.Current.Scenes.Find(path);

    private static Template? LoadTemplate(string path)
    {
        var template = ResourceManager.Load<Template>(path);
        if (template == null)
            LogError("there is no template " + path);
        return template;
    }

    private static Camera? RepairMainCamera()
    {
        var details = "can't find MainCameraTag |";
        var container = GameHost.Current.Scenes.Find("MainCameraContainer");
        if (container == null)
            details += "lose cameraContainer |";
        var found = container?.Find("MainCamera");
        if (found != null)
        {
            details += $"MainCamera tag:{found.Tag}--visible:{found.ActiveSelf}";
            found.Tag = "MainCamera";
            found.SetActive(true);
        }
        else
        {
            details += "lose MainCamera gameObj";
        }
        LogException(new InvalidOperationException(details));
        return found?.GetComponent<Camera>();
    }
}
