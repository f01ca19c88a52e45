namespace Movra.Game;

/// <summary>
/// A picture of a building at a given level. The building is rendered on its own meadow, far away from the city.
/// </summary>
[UsesTemplate("preview_building")]
public sealed class XBuildingPicture : Picture
{
    private const string Meadow = "preview_building";
    private const int PixelsPerUnit = 2;
    private const int MaxMeadows = 32;
    private const float MeadowDistance = 150;

    // Limits what the picture shows, so that a picture of the wall only shows the gate and the parts next to it.
    private static readonly Bounds s_maxBounds = new(new Vector3(-4.6f, 0, -4.6f), new Vector3(4.6f, 12, 4.6f));
    private static int s_meadowCount;
    private static int s_lastBuildFrame = -1;

    private SceneObject? m_meadow;
    private RenderTexture? m_target;
    private (string Type, int Level) m_building = ("", 0);
    private bool m_needsBuild;
    private bool m_isDrawn;

    /// <summary>
    /// Whether the building is rendered only once. This makes long lists of pictures cheap, but nothing in them moves.
    /// </summary>
    public bool IsSnapshot { get; set; }

    /// <param name="build_id">The building type; empty for a meadow without a building.</param>
    public void Show(string build_id, int level)
    {
        m_needsBuild |= m_building != (build_id, level);
        m_building = (build_id, level);
    }

    protected override void OnLateFrame()
    {
        // Only one picture is set up per frame. Setting up a whole list at once would delay the opening of its screen.
        if (m_needsBuild && s_lastBuildFrame != Time.Frame)
            Build();
        else if (m_isDrawn && IsSnapshot)
            DestroyMeadow();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        DestroyMeadow();
        m_target?.Release();
        m_needsBuild = true;
    }

    private void Build()
    {
        DestroyMeadow();
        (m_needsBuild, s_lastBuildFrame) = (false, Time.Frame);
        if (GlobalManager.CreateTemplate(GlobalManager.root, Meadow) is not { } meadow)
            return;
        m_meadow = meadow;
        var building = meadow.NeedInChildren<XBuildingModel>();
        building.Show(m_building.Type, m_building.Level);
        var camera = meadow.NeedInChildren<Camera>();
        FitCamera(building.Object, camera);
        meadow.Transform.Position = new Vector3(MeadowDistance * (s_meadowCount++ % MaxMeadows), 0, -1000);
        meadow.SetLayerRecursively(meadow.Layer);
        camera.CullingMask = meadow.NeedInChildren<Light>().CullingMask = 1 << meadow.Layer;
        Texture = camera.Target = m_target ??= new RenderTexture(Width * PixelsPerUnit, Height * PixelsPerUnit);
        camera.Culling += () => m_isDrawn = true;
    }

    /// <summary>
    /// Fits the building into the picture. The meadow and the camera are made for a building with a radius of 1, so
    /// both are scaled to the size of this building.
    /// </summary>
    private void FitCamera(SceneObject building, Camera camera)
    {
        var bounds = new Bounds(new Vector3(-1, 0, -1), Vector3.One);
        foreach (var shape in building.GetComponentsInChildren<MeshRenderer>())
            if (shape.Object.ActiveInHierarchy)
                bounds = bounds.Include(shape.Bounds.Intersect(s_maxBounds));
        var radius = bounds.Size.Length() / 2;
        m_meadow!.Need("Land").SetScale(radius);
        var cameraRig = camera.Object.Parent!;
        cameraRig.SetScale(radius);
        cameraRig.Transform.LocalPosition =
            bounds.Center with { Y = bounds.Size.Y * 0.5f, Z = Math.Min(0, bounds.Center.Z) };
    }

    private void DestroyMeadow()
    {
        Destroy(m_meadow);
        (m_meadow, m_isDrawn) = (null, false);
    }
}
