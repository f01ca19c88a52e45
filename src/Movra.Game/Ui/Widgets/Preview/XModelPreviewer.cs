namespace Movra.Game;

/// <summary>
/// Shows a model in a screen: it stands in a little scene of its own, far from the world, before a camera that draws
/// this picture. It turns when it is dragged, and shows what it can when it is clicked. Nothing stays of it when the
/// picture is hidden.
/// </summary>
public partial class XModelPreviewer : Picture
{
    public const int MAX_PREVIEW_NODE_COUNT = 13;

    private const string DefaultSetting = "preview";

    /// <summary>
    /// How far apart the scenes of several previewers stand: no camera may look into the hall of the next.
    /// </summary>
    private const float NodeDistance = 60;

    /// <summary>Places are taken again after so many, as models far from the origin tremble.</summary>
    private const int Places = 50;

    private const int MaxTextureWidth = 1024;
    private const int MaxTextureHeight = 4096;

    private static int s_rttno;

    private XLoadModel m_loadModel = new();
    private SceneObject? m_previewNode;
    private SceneObject? m_object_pos;
    private Camera? m_camera;
    private RenderTexture? m_rt;
    private string m_previewSetting = DefaultSetting;
    private string m_res_path = "";
    private string m_ride_path = "";
    private string m_layer = "RTT_0";

    /// <summary>Shown while the model is being downloaded.</summary>
    public SceneObject? m_loadingObject { get; set; }

    /// <summary>Euler angles that the next model gets.</summary>
    public Vector3 ModelRotation { get; set; }

    /// <summary>How high the next model stands.</summary>
    public float StandPosY { get; set; } = -1.3f;

    public XLoadModel loadModel => m_loadModel;

    public SceneObject? previewNode => m_previewNode;

    /// <summary>The number of the little scene; each has another one.</summary>
    public int rttNo { get; private set; }

    public int layer => Layers.Get(m_layer);

    [NotInTemplate]
    public string SetLayer
    {
        set => m_layer = value;
    }

    private static float PixelsPerUnit => UIRoot.Current?.PixelsPerUnit ?? 1;

    /// <param name="ride_path">The mount that the model sits on; empty for none.</param>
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

    /// <summary>Shows a model. Asking for the one that is shown changes nothing and calls nothing back.</summary>
    /// <param name="previewSetting">The template of the scene around it, with a "PreviewCamera" and a
    /// "stand_pos".</param>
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
        ForgetAnimations();
        if (m_object_pos == null)
            return;
        m_object_pos.DestroyAllChildren();
        m_loadModel = new XLoadModel(m_object_pos, res_path, scale, ride_path, shadow, new XUIEventCallback(this, _ =>
        {
            OnModelLoaded();
            loadEndCb?.Invoke();
        }));
        ResourceManager.ScheduleWaitForRequest(m_loadModel);
    }

    /// <summary>Makes the scene and the picture, or gives the picture the widget's size.</summary>
    public void Init()
    {
        if (m_previewNode == null && !MakeNode())
            return;
        var aspect = m_camera!.FixedAspect = (float)Math.Max(1, Width) / Math.Max(1, Height);
        var width = Math.Min(MaxTextureWidth, PowerOfTwo(Width * Math.Max(1, PixelsPerUnit)));
        var height = Math.Min(MaxTextureHeight, PowerOfTwo(width / aspect));
        if (m_rt != null && (m_rt.Width, m_rt.Height) == (width, height))
            return;
        m_rt?.Release();
        m_rt = new RenderTexture(width, height);
        m_camera.Target = m_rt;
        m_camera.Background = default;
        Texture = m_rt;

        static int PowerOfTwo(float min) =>
            (int)BitOperations.RoundUpToPowerOf2((uint)Math.Max(1, MathF.Round(min)));
    }

    /// <summary>Clears the picture and all that belongs to it.</summary>
    public void __StopPreview()
    {
        HideLoadingObject(XEvent.Empty);
        GlobalManager.instance.eventService.RemoveEventListener(AssetBundleManager.ABStartDownloadEventName, this,
            ShowLoadingObject);
        DropEffects();
        DestroyNode();
        m_loadModel.Cancel();
        m_loadModel = new XLoadModel();
        ForgetAnimations();
        m_rt?.Release();
        m_rt = null;
        Texture = null;
        m_res_path = "";
    }

    /// <summary>Turns what is shown, the mount included.</summary>
    public void ChangeEulerAngles(Vector3 angles)
    {
        if (m_loadModel.value is { } shown)
            shown.Transform.LocalEulerAngles = angles;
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

    private bool MakeNode()
    {
        rttNo = ++s_rttno;
        m_previewNode = GlobalManager.root.CheckCreateChildObject(m_previewSetting, $"{m_previewSetting}_{rttNo}");
        m_camera = m_previewNode?.FindSubObjectRecursive("PreviewCamera")?.GetComponent<Camera>();
        m_object_pos = m_previewNode?.FindSubObjectRecursive("stand_pos");
        if (m_previewNode == null || m_camera == null || m_object_pos == null)
        {
            GlobalManager.LogException(new InvalidOperationException($"\"{m_previewSetting}\" is no scene for models"),
                null, true, false);
            DestroyNode();
            return false;
        }
        // The view from the wall is a whole landscape.
        m_previewNode.Transform.Position = m_previewSetting == "preview_td"
            ? new Vector3(100 * (rttNo + 1), 0, 100)
            : new Vector3(NodeDistance * (rttNo % Places), 0, 1000);
        ShowOnlyHere();
        return true;
    }

    private void DestroyNode()
    {
        if (m_previewNode != null)
            Destroy(m_previewNode);
        (m_previewNode, m_camera, m_object_pos) = (null, null, null);
        m_rt?.Release();
        m_rt = null;
    }

    /// <summary>Keeps the scene out of other cameras, and the world out of its own.</summary>
    private void ShowOnlyHere()
    {
        m_previewNode!.SetLayerRecursively(layer);
        m_camera!.CullingMask = 1 << layer;
        foreach (var light in m_previewNode!.GetComponentsInChildren<Light>())
            light.CullingMask = 1 << layer;
    }

    private void OnModelLoaded()
    {
        if (m_loadModel.value is not { } shown || m_object_pos == null)
            return;
        m_object_pos.Transform.LocalPosition = m_object_pos.Transform.LocalPosition with { Y = StandPosY };
        shown.Transform.LocalPosition = Vector3.Zero;
        shown.SetScale(m_loadModel.scale);
        shown.Transform.LocalEulerAngles = ModelRotation;
        ShowOnlyHere();
        FixShaders(m_loadModel.model!);
        StartAnimations();
        if (m_fxID.Length > 0)
            SetFxID(m_fxID);
        SetHue(m_fx_hue_id);
    }
}
