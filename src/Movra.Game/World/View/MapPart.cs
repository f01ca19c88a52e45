namespace Movra.Game;

/// <summary>
/// Base class of the objects that the map shows on its cells. Objects of cells outside the view are reused for other
/// cells.
/// </summary>
public abstract class MapPart : Component
{
    // Depths from back to front: ground, borders, march lines, objects from the top row down, clouds, name plates.
    private const int FirstRowDepth = 10, PlateDepth = 5000;

    // The initial capacity is large enough that the dictionary doesn't grow while the map is dragged.
    private readonly Dictionary<string, SceneObject?> m_children = new(20);
    private string m_originalText = "", m_translation = "";
    private Label? m_textLabel;

    /// <summary>The position of the cell.</summary>
    public (int X, int Y) pos { get; private set; }

    protected static SceneObject Player => GlobalManager.main_actor!;

    protected static WorldController World => Player.GetWorldController();

    protected static ZubPropController PlayerInfo => Player.GetZubPropController();

    public virtual void SetPos(int x, int y)
    {
        pos = (x, y);
        Transform.LocalPosition = new Vector3(MapMgr.instance.MapItemWorldCoordToLocalPos(x, y), 0);
    }

    public virtual bool IsVisible(int minX, int maxX, int minY, int maxY) =>
        pos.X >= minX && pos.X <= maxX && pos.Y >= minY && pos.Y <= maxY;

    /// <summary>Returns the depth for objects in a row. Objects in lower rows hide those in upper rows.</summary>
    protected static int RowDepth(int y) => FirstRowDepth + y;

    protected static bool IsOwnAlliance(string gid) => gid != "" && gid == PlayerInfo.gid;

    protected SceneObject? Child(string name)
    {
        if (!m_children.TryGetValue(name, out var child))
            m_children[name] = child = Object.FindDeep(name);
        return child;
    }

    protected T Child<T>(string name) where T : class => Child(name)!.Need<T>();

    protected bool Show(string name, bool shown)
    {
        Child(name)?.SetActive(shown);
        return shown;
    }

    /// <summary>Shows an image in a child sprite; hides the sprite if the name is empty.</summary>
    protected void ShowSprite(string name, string? image)
    {
        if (Show(name, !string.IsNullOrEmpty(image)) && Child(name) is { } child)
            child.Need<Sprite>().Image = image!;
    }

    /// <summary>Plays an animation of the images whose names start with a prefix.</summary>
    protected void Animate(string name, string prefix)
    {
        var frames = Child<SpriteAnimation>(name);
        frames.IsPlaying = true;
        if (frames.Prefix == prefix)
            return;
        Child<Sprite>(name).Image = StringPool.Get($"{prefix}01");
        frames.Prefix = prefix;
        frames.FrameIndex = 0;
    }

    /// <summary>
    /// Shows a text that a player wrote. The button translates the text and then switches between translation and
    /// original.
    /// </summary>
    protected void ShowPlayerText(string label, string button, string text)
    {
        if (m_textLabel is null)
        {
            m_textLabel = Child<Label>(label);
            Child(button).SetListener(Translate);
        }
        m_originalText = text;
        m_translation = "";
        m_textLabel.Text = Markup.Escape(text);
    }

    protected override void OnCreated()
    {
        foreach (var plate in Child("plates")?.GetComponentsInChildren<Widget>() ?? [])
            plate.Depth = PlateDepth;
    }

    private void Translate()
    {
        if (m_translation != "")
            ToggleText();
        else
            RequestTranslation(m_originalText);

        void RequestTranslation(string text) => ZubUnionController.Translate(text, reply =>
        {
            if (this == null || m_originalText != text)
                return;
            var translation = reply.GetString("content");
            m_translation = translation == text ? "" : translation;
            if (m_translation != "")
                ToggleText();
        });

        void ToggleText() =>
            m_textLabel!.Text =
                Markup.Escape(m_textLabel.Text == Markup.Escape(m_originalText) ? m_translation : m_originalText);
    }
}
