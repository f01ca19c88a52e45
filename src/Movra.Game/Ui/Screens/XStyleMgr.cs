namespace Movra.Game;

/// <summary>
/// Finds atlases by the name of a sprite, styles by name and pooled widgets by template. The component belongs to the
/// first scene.
/// </summary>
public sealed class XStyleMgr : Component
{
    private const string WidgetFolder = "cssRoot/";

    private readonly Dictionary<string, SpriteAtlas> m_atlases = [];

    public static XStyleMgr instance { get; private set; } = null!;

    /// <summary>The object with the <see cref="UIFontMgr"/>.</summary>
    public SceneObject defaultFont { get; set; } = null!;

    /// <summary>Returns the atlas that contains a sprite; null for an empty or unknown name.</summary>
    public SpriteAtlas? GetAtlas(string? spriteName) =>
        string.IsNullOrEmpty(spriteName) ? null : CheckOrAddWeakReference(spriteName);

    /// <summary>Whether any atlas holds a sprite of this name.</summary>
    public bool CheckSpriteName(string spriteName) => AssetStore.Current.HasSprite(spriteName);

    /// <summary>
    /// Returns the atlas that contains a sprite. The atlas is kept loaded by the asset store, not by this class.
    /// </summary>
    public SpriteAtlas? CheckOrAddWeakReference(string spriteName)
    {
        if (AssetStore.Current.FindSprite(spriteName) is { } found)
            return found.Atlas;
        GlobalManager.LogError("can not find atlas:" + spriteName);
        return null;
    }

    /// <summary>Returns an atlas by its path; null if there is none.</summary>
    public SpriteAtlas? GetWeakReferenceAtlas(string path)
    {
        var atlas = ResourceManager.Load<SpriteAtlas>(path);
        if (atlas == null)
            Log.Warning("atals Load null!!!" + path);
        return atlas;
    }

    public AtlasSprite? GetSprite(string? spriteName) =>
        string.IsNullOrEmpty(spriteName) ? null : GetAtlas(spriteName)?.Find(spriteName);

    /// <summary>Returns a row of the table "css".</summary>
    public JsonTree? GetCSS(string name) => ConfigManager.GetConfig("css", name);

    /// <summary>
    /// Creates a widget from a template in "cssRoot", or takes one from the pool. Return it with
    /// <see cref="DestroyWidget"/>.
    /// </summary>
    public SceneObject? AddWidget(SceneObject? parent, string template_name)
    {
        var path = template_name.StartsWith(WidgetFolder, StringComparison.Ordinal)
            ? template_name
            : WidgetFolder + template_name;
        var widget = UIObjectPool.instance.Allocate(parent, path);
        if (parent != null)
            widget?.SetLayerRecursively(parent.Layer);
        return widget;
    }

    public T? AddWidget<T>(SceneObject? parent, string template_name) where T : class =>
        AddWidget(parent, template_name)?.GetComponent<T>();

    public void DestroyWidget(SceneObject ui)
    {
        if (ui.GetComponent<Widget>() is { } widget)
            widget.Alpha = 1;
        UIObjectPool.instance.Free(ui);
    }

    /// <summary>Returns an atlas by its path and keeps it for later calls.</summary>
    public SpriteAtlas? GetCastleAtlas(string path)
    {
        if (m_atlases.TryGetValue(path, out var cachedAtlas))
            return cachedAtlas;
        if (GetWeakReferenceAtlas(path) is { } atlas)
            m_atlases.Add(path, atlas);
        return m_atlases.GetValueOrDefault(path);
    }

    protected override void OnCreated() => instance = this;
}
