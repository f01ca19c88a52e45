namespace Movra.Game;

/// <summary>A building as it looks at a level, on a meadow of its own far from the city.</summary>
[FillsTemplate("preview_building")]
public sealed class XBuildingPicture : Picture
{
    private const string Meadow = "preview_building";
    private const int PixelsPerUnit = 2;
    private const int MaxMeadows = 32;
    private const float MeadowDistance = 150;

    // Of the wall only the gate and what is next to it.
    private static readonly Bounds s_mostShown = new(new Vector3(-4.6f, 0, -4.6f), new Vector3(4.6f, 12, 4.6f));
    private static int s_made;
    private static int s_builtAt = -1;

    private SceneObject? m_meadow;
    private RenderTexture? m_target;
    private (string Type, int Level) m_building = ("", 0);
    private bool m_isStale;
    private bool m_isDrawn;

    /// <summary>It is drawn once: nothing moves in it, and any number of them cost nothing.</summary>
    public bool IsSnapshot { get; set; }

    /// <param name="build_id">Empty for the bare meadow.</param>
    public void Show(string build_id, int level)
    {
        m_isStale |= m_building != (build_id, level);
        m_building = (build_id, level);
    }

    protected override void OnLateFrame()
    {
        // One picture a frame: the eight of a list at once would hold up the screen's opening.
        if (m_isStale && s_builtAt != Time.Frame)
            Build();
        else if (m_isDrawn && IsSnapshot)
            DropMeadow();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        DropMeadow();
        m_target?.Release();
        m_isStale = true;
    }

    private void Build()
    {
        DropMeadow();
        (m_isStale, s_builtAt) = (false, Time.Frame);
        if (GlobalManager.CreateTemplate(GlobalManager.root, Meadow) is not { } meadow)
            return;
        m_meadow = meadow;
        var building = meadow.NeedInChildren<XBuildingModel>();
        building.Show(m_building.Type, m_building.Level);
        var camera = meadow.NeedInChildren<Camera>();
        Frame(building.Object, camera);
        meadow.Transform.Position = new Vector3(MeadowDistance * (s_made++ % MaxMeadows), 0, -1000);
        meadow.SetLayerRecursively(meadow.Layer);
        camera.CullingMask = meadow.NeedInChildren<Light>().CullingMask = 1 << meadow.Layer;
        Texture = camera.Target = m_target ??= new RenderTexture(Width * PixelsPerUnit, Height * PixelsPerUnit);
        camera.Culling += () => m_isDrawn = true;
    }

    /// <summary>
    /// The meadow is made for a building of radius 1: it grows with this one, and the camera with it.
    /// </summary>
    private void Frame(SceneObject building, Camera camera)
    {
        var all = new Bounds(new Vector3(-1, 0, -1), Vector3.One);
        foreach (var shape in building.GetComponentsInChildren<MeshRenderer>())
            if (shape.Object.ActiveInHierarchy)
                all = all.Include(shape.Bounds.Intersect(s_mostShown));
        var radius = all.Size.Length() / 2;
        m_meadow!.Need("Land").SetScale(radius);
        var crane = camera.Object.Parent!;
        crane.SetScale(radius);
        crane.Transform.LocalPosition = all.Center with { Y = all.Size.Y * 0.5f, Z = Math.Min(0, all.Center.Z) };
    }

    private void DropMeadow()
    {
        Destroy(m_meadow);
        (m_meadow, m_isDrawn) = (null, false);
    }
}
