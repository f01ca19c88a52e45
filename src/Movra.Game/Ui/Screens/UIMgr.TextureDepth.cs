namespace Movra.Game;

// Sets the depths of widgets by texture, so that widgets with the same texture are drawn together. This speeds up the
// world map, which has many widgets.
public partial class UIMgr
{
    /// <summary>The key under which a table stores the depth that the last new texture received.</summary>
    private const string LastDepthKey = "textureEnd";

    public Dictionary<string, int> worldDepth { get; } = new()
    {
        ["MapTile3"] = 1,
        ["MapTile2"] = 2,
        ["MapTile1"] = 5,
        ["MapTile4"] = 7,
        ["MainUI3"] = 20,
        ["WorldMainUI_New"] = 22,
        [LastDepthKey] = 30,
        ["Font Texture"] = 52,
        ["autograph"] = 53,
    };

    public Dictionary<string, int> mainCityDepth { get; } = new() { [LastDepthKey] = 20 };

    /// <param name="type">1 for the world map; any other number for the city.</param>
    public void AutoDepth(SceneObject obj, int type) => AutoDepth(obj, type == 1 ? worldDepth : mainCityDepth);

    /// <summary>
    /// Gives each widget the depth that the table contains for its texture. Adds textures that the table doesn't
    /// contain yet.
    /// </summary>
    public void AutoDepth(SceneObject obj, Dictionary<string, int> depths)
    {
        foreach (var widget in obj.GetComponentsInChildren<Widget>(includeInactive: false))
        {
            if (widget.KeepDepth)
                continue;
            if (widget.MainTexture is not { } texture)
            {
                widget.Depth = depths[LastDepthKey];
                continue;
            }
            var name = texture.Name[(texture.Name.LastIndexOf('/') + 1)..];
            if (!depths.TryGetValue(name, out var depth))
                depths[name] = depths[LastDepthKey] = depth = depths[LastDepthKey] + 1;
            widget.Depth = depth;
        }
    }

    /// <summary>Returns the highest render queue of the active widgets on and below an object.</summary>
    public static int FindMaxRenderQueue(SceneObject obj)
    {
        var maxQueue = obj.GetComponentInParent<Panel>()?.StartQueue ?? 0;
        Visit(obj);
        return maxQueue;

        void Visit(SceneObject current)
        {
            if (!current.ActiveInHierarchy)
                return;
            if (current.GetComponent<Widget>() is { } widget)
                maxQueue = Math.Max(maxQueue, widget.RenderQueue);
            for (var i = 0; i < current.Children.Count; i++)
                Visit(current.Children[i]);
        }
    }
}
