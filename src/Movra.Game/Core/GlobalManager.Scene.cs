namespace Movra.Game;

public sealed partial class GlobalManager
{
    private static Camera? m_mainCamera;
    private static CameraController? m_cameraController;

    /// <summary>The camera that looks at the scene; null when there is none.</summary>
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

    /// <summary>The object at a path from the top level down; what is missing of it is made.</summary>
    public static SceneObject CheckCreateSceneObject(string path)
    {
        SceneObject? at = null;
        foreach (var name in path.Split('/', StringSplitOptions.RemoveEmptyEntries))
            at = (at is null ? GameHost.Current.Scenes.Find("/" + name) : at.Find(name)) ?? new SceneObject(name, at);
        return at ?? throw new ArgumentException("a path has at least one name", nameof(path));
    }

    /// <summary>Finds the object that holds what is put into the scene: each scene has one of its own.</summary>
    internal static void CheckSceneRoot() => sceneRoot = CheckCreateSceneObject("/SceneRoot");

    /// <summary>Makes an object from a template; null when there is no such template.</summary>
    public static SceneObject? CreateTemplate(SceneObject? parent, string path, bool resetLocal = true)
    {
        if (LoadTemplate(path) is not { } template)
            return null;
        var made = template.Instantiate();
        SceneObjectEx.SetParent(made, parent, resetLocal);
        return made;
    }

    /// <summary>
    /// As <see cref="CreateTemplate(SceneObject, string, bool)"/>, at a place in the world unless that is its origin.
    /// </summary>
    public static SceneObject? CreateTemplate(SceneObject? parent, string path, Vector3 pos, Quaternion orient) =>
        LoadTemplate(path) is { } template ? ObjectBuilder.Instantiate(template, parent, pos, orient) : null;

    public static SceneObject CreateEmptyObject(SceneObject? parent, string name)
    {
        var made = new SceneObject(name);
        SceneObjectEx.SetParent(made, parent);
        return made;
    }

    public static void DestoryAllChildren(SceneObject go) => go.DestroyAllChildren();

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
        var fault = "can't find MainCameraTag |";
        var container = GameHost.Current.Scenes.Find("MainCameraContainer");
        if (container == null)
            fault += "lose cameraContainer |";
        var found = container?.Find("MainCamera");
        if (found != null)
        {
            fault += $"MainCamera tag:{found.Tag}--visible:{found.ActiveSelf}";
            found.Tag = "MainCamera";
            found.SetActive(true);
        }
        else
        {
            fault += "lose MainCamera gameObj";
        }
        LogException(new InvalidOperationException(fault));
        return found?.GetComponent<Camera>();
    }
}
