namespace Movra.Game;

/// <summary>
/// Depths by texture, so that all widgets with the same one are drawn together however many there are: for the world
/// map.
/// </summary>
public partial class UIMgr
{
    /// <summary>Holds the depth that was handed out last.</summary>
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

    /// <param name="type">1 for the world map.</param>
    public void AutoDepth(SceneObject go, int type) => AutoDepth(go, type == 1 ? worldDepth : mainCityDepth);

    /// <summary>
    /// Gives the widgets of each texture the depth that the table has for it; a new texture gets the next one.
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

    /// <summary>The highest render queue among the active widgets on an object and below it.</summary>
    public static int FindMaxRenderQueue(SceneObject go)
    {
        var queue = go.GetComponentInParent<Panel>()?.StartQueue ?? 0;
        Look(go);
        return queue;

        void Look(SceneObject at)
        {
            if (!at.ActiveInHierarchy)
                return;
            if (at.GetComponent<Widget>() is { } widget)
                queue = Math.Max(queue, widget.RenderQueue);
            for (var i = 0; i < at.Children.Count; i++)
                Look(at.Children[i]);
        }
    }
}
