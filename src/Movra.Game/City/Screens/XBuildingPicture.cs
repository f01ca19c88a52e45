namespace Movra.Game;

/// <summary>
/// A picture of a building at a given level. The building is rendered in a small preview scene, far away from the city.
/// </summary>
[UsesTemplate("preview_building")]
public sealed class XBuildingPicture : Picture
{
    private const string PreviewTemplate = "preview_building";
    private const int PixelsPerUnit = 2;
    private const int MaxPreviews = 32;
    private const float PreviewDistance = 150;

    // Limits the part of the building that has to fit into the picture. The wall, for example, is much wider.
    private static readonly Bounds s_maxBounds = new(new Vector3(-4.6f, 0, -4.6f), new Vector3(4.6f, 12, 4.6f));
    private static int s_previewCount;
    private static int s_lastBuildFrame = -1;

    private SceneObject? m_preview;
    private RenderTexture? m_target;
    private (string Type, int Level) m_building = ("", 0);
    private bool m_needsBuild;
    private bool m_isDrawn;

    /// <summary>
    /// Whether the building is rendered only once. Long lists of pictures then need little time, but nothing in them
    /// moves.
    /// </summary>
    public bool IsSnapshot { get; set; }

    /// <param name="buildingType">The building type; empty to show the ground without a building.</param>
    public void Show(string buildingType, int level)
    {
        m_needsBuild |= m_building != (buildingType, level);
        m_building = (buildingType, level);
    }

    protected override void OnLateFrame()
    {
        // Build only one preview per frame. Building those of a whole list at once would delay the opening of its
        // screen.
        if (m_needsBuild && s_lastBuildFrame != Time.Frame)
            Build();
        else if (m_isDrawn && IsSnapshot)
            DestroyPreview();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        DestroyPreview();
        m_target?.Release();
        m_needsBuild = true;
    }

    private void Build()
    {
        DestroyPreview();
        (m_needsBuild, s_lastBuildFrame) = (false, Time.Frame);
        if (GlobalManager.CreateTemplate(GlobalManager.root, PreviewTemplate) is not { } preview)
            return;
        m_preview = preview;
        var building = preview.NeedInChildren<XBuildingModel>();
        building.Show(m_building.Type, m_building.Level);
        var camera = preview.NeedInChildren<Camera>();
        FitCamera(building.Object, camera);
        preview.Transform.Position = new Vector3(PreviewDistance * (s_previewCount++ % MaxPreviews), 0, -1000);
        preview.SetLayerRecursively(preview.Layer);
        camera.CullingMask = preview.NeedInChildren<Light>().CullingMask = 1 << preview.Layer;
        Texture = camera.Target = m_target ??= new RenderTexture(Width * PixelsPerUnit, Height * PixelsPerUnit);
        camera.Culling += () => m_isDrawn = true;
    }

    /// <summary>
    /// Fits the building into the picture. The preview's ground and camera are made for a building with a radius of 1,
    /// so both are scaled to this building's size.
    /// </summary>
    private void FitCamera(SceneObject building, Camera camera)
    {
        var bounds = new Bounds(new Vector3(-1, 0, -1), Vector3.One);
        foreach (var shape in building.GetComponentsInChildren<MeshRenderer>())
            if (shape.Object.ActiveInHierarchy)
                bounds = bounds.Include(shape.Bounds.Intersect(s_maxBounds));
        var radius = bounds.Size.Length() / 2;
        m_preview!.Need("Land").SetScale(radius);
        var cameraRig = camera.Object.Parent!;
        cameraRig.SetScale(radius);
        cameraRig.Transform.LocalPosition =
            bounds.Center with { Y = bounds.Size.Y * 0.5f, Z = Math.Min(0, bounds.Center.Z) };
    }

    private void DestroyPreview()
    {
        Destroy(m_preview);
        (m_preview, m_isDrawn) = (null, false);
    }
}
