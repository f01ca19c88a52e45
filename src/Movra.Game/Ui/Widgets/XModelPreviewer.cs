namespace Movra.Game;

/// <summary>Shows a model in a screen: it stands in a little scene of its own, far from the world, before a camera that draws this picture.</summary>
public partial class XModelPreviewer : Picture
{
    private const string PreviewScene = "preview";

    /// <summary>How far apart the scenes of several previewers stand.</summary>
    private const float NodeDistance = 15;

    private static readonly int s_layer = Layers.Get("RTT_0");

    private static int s_rttno;

    private XLoadModel m_loadModel = new();
    private SceneObject? m_previewNode;
    private string m_res_path = "";
    private string m_ride_path = "";

    /// <summary>What the model does first; "Idle" when empty.</summary>
    public string prefixAnimName { get; set; } = "";

    private Camera? Camera => m_previewNode?.GetComponentInChildren<Camera>();

    /// <param name="ride_path">The mount that the model sits on; empty for none.</param>
    public void PreviewModel(string res_path, float scale, string ride_path)
    {
        if (res_path == m_res_path && ride_path == m_ride_path && scale == m_loadModel.scale)
            return;
        (m_res_path, m_ride_path) = (res_path, ride_path);
        m_loadModel.Cancel();
        if (Init()?.FindSubObjectRecursive("stand_pos") is not { } place)
            return;
        m_loadModel = new XLoadModel(place, res_path, scale, ride_path, true, new XUIEventCallback(this, _ => OnLoaded()));
        ResourceManager.ScheduleWaitForRequest(m_loadModel);
    }

    /// <summary>Clears the picture and all that belongs to it.</summary>
    public void __StopPreview()
    {
        m_loadModel.Cancel();
        m_loadModel = new XLoadModel();
        (Texture as RenderTexture)?.Release();
        Texture = null;
        m_res_path = "";
        if (m_previewNode != null)
            Destroy(m_previewNode);
        m_previewNode = null;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (!GlobalManager.isQuitting)
            __StopPreview();
    }

    private SceneObject? Init()
    {
        if (m_previewNode != null)
            return m_previewNode;
        m_previewNode = GlobalManager.root.CheckCreateChildObject(PreviewScene, $"{PreviewScene}_{++s_rttno}");
        if (Camera is not { } camera)
            return null;
        m_previewNode!.SetPosition(NodeDistance * s_rttno, 0, 1000);
        var target = new RenderTexture(Width * 2, Height * 2);
        (camera.Target, camera.CullingMask) = (target, 1 << s_layer);
        foreach (var light in m_previewNode!.GetComponentsInChildren<Light>())
            light.CullingMask = 1 << s_layer;
        Texture = target;
        return m_previewNode;
    }

    private void OnLoaded()
    {
        m_loadModel.value?.SetScale(m_loadModel.scale);
        m_previewNode?.SetLayerRecursively(s_layer);
        m_loadModel.model?.GetComponentInChildren<Animator>()?.Play(prefixAnimName.Length > 0 ? prefixAnimName : "Idle");
    }
}
