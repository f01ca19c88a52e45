namespace Movra.Game;

/// <summary>
/// Shows a 3D model in a screen. The model stands in a small scene of its own, far from the world, and a camera draws
/// that scene into this picture. Dragging rotates the model, and clicks play its animations. When the picture is
/// hidden, the scene and the model are destroyed.
/// </summary>
public partial class XModelPreviewer : Picture
{
    public const int MAX_PREVIEW_NODE_COUNT = 13;

    private const string DefaultSetting = "preview";

    /// <summary>
    /// The distance between the scenes of several previewers. It keeps each scene out of the view of the other cameras.
    /// </summary>
    private const float NodeDistance = 60;

    /// <summary>
    /// The number of positions for scenes. Further scenes reuse these positions, because models too far from the origin
    /// would tremble.
    /// </summary>
    private const int ScenePositionCount = 50;

    private const int MaxTextureWidth = 1024;
    private const int MaxTextureHeight = 4096;

    private static int s_lastSceneNumber;

    private XLoadModel m_loadModel = new();
    private SceneObject? m_previewNode;
    private SceneObject? m_standPosition;
    private Camera? m_camera;
    private RenderTexture? m_renderTexture;
    private string m_previewSetting = DefaultSetting;
    private string m_res_path = "";
    private string m_ride_path = "";
    private string m_layer = "RTT_0";

    /// <summary>The object shown while the model is being downloaded.</summary>
    public SceneObject? m_loadingObject { get; set; }

    /// <summary>The rotation of the next model in Euler angles.</summary>
    public Vector3 ModelRotation { get; set; }

    /// <summary>The height at which the next model stands.</summary>
    public float StandPosY { get; set; } = -1.3f;

    public XLoadModel loadModel => m_loadModel;

    public SceneObject? previewNode => m_previewNode;

    /// <summary>The unique number of this previewer's scene.</summary>
    public int rttNo { get; private set; }

    public int layer => Layers.Get(m_layer);

    /// <summary>The name of the layer on which the scene is shown.</summary>
    [NotInTemplate]
    public string SetLayer
    {
        set => m_layer = value;
    }

    private static float PixelsPerUnit => UIRoot.Current?.PixelsPerUnit ?? 1;

    /// <param name="ride_path">The path of the mount on which the model sits; empty for none.</param>
    public void PreviewModel(string res_path, float scale, string ride_path) =>
        PreviewModel(DefaultSetting, res_path, scale, ride_path, true, null);

    public void PreviewModel(string res_path, float scale, Vector3 rotation, string ride_path,
        string previewSetting = DefaultSetting)
    {
        ModelRotation = rotation;
        PreviewModel(previewSetting, res_path, scale, ride_path, true, null);
    }

    public void PreviewModel(
        string res_path, float scale, Vector3 rotation, bool shadow, float standPosY,
        string ride_path, string previewSetting = DefaultSetting)
    {
        (ModelRotation, StandPosY) = (rotation, standPosY);
        PreviewModel(previewSetting, res_path, scale, ride_path, shadow, null);
    }

    /// <summary>
    /// Shows a model. If the same model is already shown with the same scene, mount and scale, nothing happens and the
    /// callback isn't called.
    /// </summary>
    /// <param name="previewSetting">The template of the scene around the model. It has to contain a "PreviewCamera" and
    /// a "stand_pos".</param>
    public void PreviewModel(string previewSetting, string res_path, float scale, string ride_path, bool shadow,
        StdCallbackFunc? loadEndCb)
    {
        if (previewSetting == m_previewSetting && res_path == m_res_path && ride_path == m_ride_path
            && scale == m_loadModel.scale)
            return;
        HideLoadingObject(XEvent.Empty);
        GlobalManager.instance.eventService.SetEventListener(
            AssetBundleManager.ABStartDownloadEventName, this, ShowLoadingObject, once: true);
        if (previewSetting != m_previewSetting)
            DestroyNode();
        (m_previewSetting, m_res_path, m_ride_path) = (previewSetting, res_path, ride_path);
        Init();
        m_loadModel.Cancel();
        ResetAnimations();
        if (m_standPosition == null)
            return;
        m_standPosition.DestroyAllChildren();
        m_loadModel = new XLoadModel(
            m_standPosition, res_path, scale, ride_path, shadow, new XUIEventCallback(this, _ =>
            {
                OnModelLoaded();
                loadEndCb?.Invoke();
            }));
        ResourceManager.ScheduleWaitForRequest(m_loadModel);
    }

    /// <summary>Creates the scene and its texture, or adapts the texture to the widget's size.</summary>
    public void Init()
    {
        if (m_previewNode == null && !CreateNode())
            return;
        var aspect = m_camera!.FixedAspect = (float)Math.Max(1, Width) / Math.Max(1, Height);
        var width = Math.Min(MaxTextureWidth, PowerOfTwo(Width * Math.Max(1, PixelsPerUnit)));
        var height = Math.Min(MaxTextureHeight, PowerOfTwo(width / aspect));
        if (m_renderTexture != null && (m_renderTexture.Width, m_renderTexture.Height) == (width, height))
            return;
        m_renderTexture?.Release();
        m_renderTexture = new RenderTexture(width, height);
        m_camera.Target = m_renderTexture;
        m_camera.Background = default;
        Texture = m_renderTexture;

        static int PowerOfTwo(float min) =>
            (int)BitOperations.RoundUpToPowerOf2((uint)Math.Max(1, MathF.Round(min)));
    }

    /// <summary>Removes the model, its scene and the picture.</summary>
    public void __StopPreview()
    {
        HideLoadingObject(XEvent.Empty);
        GlobalManager.instance.eventService.RemoveEventListener(AssetBundleManager.ABStartDownloadEventName, this,
            ShowLoadingObject);
        RemoveEffects();
        DestroyNode();
        m_loadModel.Cancel();
        m_loadModel = new XLoadModel();
        ResetAnimations();
        m_renderTexture?.Release();
        m_renderTexture = null;
        Texture = null;
        m_res_path = "";
    }

    /// <summary>Rotates the model together with its mount.</summary>
    public void ChangeEulerAngles(Vector3 angles)
    {
        if (m_loadModel.value is { } modelRoot)
            modelRoot.Transform.LocalEulerAngles = angles;
    }

    public void ShowLoadingObject(XEvent e) => m_loadingObject?.SetActive(true);

    public void HideLoadingObject(XEvent e) => m_loadingObject?.SetActive(false);

    protected override void OnStarted()
    {
        base.OnStarted();
        if ((isCanRotate || !shield_click) && Object.GetComponent<TouchArea>() is null)
            Object.AddComponent<TouchArea>();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (!GlobalManager.isQuitting)
            __StopPreview();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (m_previewNode == null)
            return;
        Init();
        if (m_loadingObject is { ActiveSelf: true } && m_loadModel.isLoadOver)
            HideLoadingObject(XEvent.Empty);
        ReturnToIdle();
        if (m_fxChange && m_fxID.Length > 0)
            SetFxID(m_fxID);
    }

    private bool CreateNode()
    {
        rttNo = ++s_lastSceneNumber;
        m_previewNode = GlobalManager.root.CheckCreateChildObject(m_previewSetting, $"{m_previewSetting}_{rttNo}");
        m_camera = m_previewNode?.FindSubObjectRecursive("PreviewCamera")?.GetComponent<Camera>();
        m_standPosition = m_previewNode?.FindSubObjectRecursive("stand_pos");
        if (m_previewNode == null || m_camera == null || m_standPosition == null)
        {
            GlobalManager.LogException(new InvalidOperationException($"\"{m_previewSetting}\" is no scene for models"),
                null, true, false);
            DestroyNode();
            return false;
        }
        // The scene "preview_td" is a whole landscape and needs more space.
        m_previewNode.Transform.Position = m_previewSetting == "preview_td"
            ? new Vector3(100 * (rttNo + 1), 0, 100)
            : new Vector3(NodeDistance * (rttNo % ScenePositionCount), 0, 1000);
        IsolateScene();
        return true;
    }

    private void DestroyNode()
    {
        if (m_previewNode != null)
            Destroy(m_previewNode);
        (m_previewNode, m_camera, m_standPosition) = (null, null, null);
        m_renderTexture?.Release();
        m_renderTexture = null;
    }

    /// <summary>
    /// Puts the scene on the previewer's layer, so that cameras for other layers don't show it and its own camera and
    /// lights ignore other layers.
    /// </summary>
    private void IsolateScene()
    {
        m_previewNode!.SetLayerRecursively(layer);
        m_camera!.CullingMask = 1 << layer;
        foreach (var light in m_previewNode!.GetComponentsInChildren<Light>())
            light.CullingMask = 1 << layer;
    }

    private void OnModelLoaded()
    {
        if (m_loadModel.value is not { } modelRoot || m_standPosition == null)
            return;
        m_standPosition.Transform.LocalPosition = m_standPosition.Transform.LocalPosition with { Y = StandPosY };
        modelRoot.Transform.LocalPosition = Vector3.Zero;
        modelRoot.SetScale(m_loadModel.scale);
        modelRoot.Transform.LocalEulerAngles = ModelRotation;
        IsolateScene();
        FixShaders(m_loadModel.model!);
        StartAnimations();
        if (m_fxID.Length > 0)
            SetFxID(m_fxID);
        SetHue(m_fx_hue_id);
    }
}
