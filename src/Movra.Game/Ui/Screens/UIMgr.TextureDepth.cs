namespace Movra.Game;

// Sets the depths of widgets by texture, so that widgets with the same texture are drawn together. This speeds up the
// world map, which has many widgets.
public partial class UIMgr
{
    /// <summary>The table key under which the highest depth assigned so far is stored.</summary>
    private const string LastDepth = "textureEnd";

    public Dictionary<string, int> worldDepth { get; } = new()
    {
        ["MapTile3"] = 1,
        ["MapTile2"] = 2,
        ["MapTile1"] = 5,
        ["MapTile4"] = 7,
        ["MainUI3"] = 20,
        ["WorldMainUI_New"] = 22,
        [LastDepth] = 30,
        ["Font Texture"] = 52,
        ["autograph"] = 53,
    };

    public Dictionary<string, int> mainCityDepth { get; } = new() { [LastDepth] = 20 };

    /// <param name="type">1 for the world map; any other number for the city.</param>
    public void AutoDepth(SceneObject go, int type) => AutoDepth(go, type == 1 ? worldDepth : mainCityDepth);

    /// <summary>
    /// Gives each widget the depth that the table has for its texture. A new texture gets the next depth.
    /// </summary>
    public void AutoDepth(SceneObject go, Dictionary<string, int> table)
    {
        foreach (var widget in go.GetComponentsInChildren<Widget>(includeInactive: false))
        {
            if (widget.KeepDepth)
                continue;
            if (widget.MainTexture is not { } texture)
            {
                widget.Depth = table[LastDepth];
                continue;
            }
            var name = texture.Name[(texture.Name.LastIndexOf('/') + 1)..];
            if (!table.TryGetValue(name, out var depth))
                table[name] = table[LastDepth] = depth = table[LastDepth] + 1;
            widget.Depth = depth;
        }
    }

    /// <summary>Returns the highest render queue of the active widgets on and below an object.</summary>
    public static int FindMaxRenderQueue(SceneObject go)
    {
        var queue = go.GetComponentInParent<Panel>()?.StartQueue ?? 0;
        Visit(go);
        return queue;

        void Visit(SceneObject current)
        {
            if (!current.ActiveInHierarchy)
                return;
            if (current.GetComponent<Widget>() is { } widget)
                queue = Math.Max(queue, widget.RenderQueue);
            for (var i = 0; i < current.Children.Count; i++)
                Visit(current.Children[i]);
        }
    }
}
