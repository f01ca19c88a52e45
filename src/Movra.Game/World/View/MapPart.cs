namespace Movra.Game;

/// <summary>
/// Something that the map lays on a cell and uses again for another. Its children are looked up once.
/// </summary>
public abstract class MapPart : Component
{
    // From the back: ground, borders, march lines, what stands on the ground row by row, clouds, plates.
    private const int FirstRowDepth = 10, PlateDepth = 5000;

    // Room for all from the start, so that it doesn't grow while the map is dragged.
    private readonly Dictionary<string, SceneObject?> m_children = new(20);
    private string m_written = "", m_translation = "";
    private Label? m_writing;

    /// <summary>The cell.</summary>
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

    /// <summary>How deep what stands on a row lies: lower rows hide upper ones.</summary>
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

    /// <summary>Shows a sprite, or hides it where there is no name.</summary>
    protected void ShowSprite(string name, string? image)
    {
        if (Show(name, !string.IsNullOrEmpty(image)) && Child(name) is { } child)
            child.Need<Sprite>().Image = image!;
    }

    /// <summary>Plays the sprites whose names begin alike.</summary>
    protected void Animate(string name, string prefix)
    {
        var frames = Child<SpriteAnimation>(name);
        frames.IsPlaying = true;
        if (frames.Prefix == prefix)
            return;
        Child<Sprite>(name).Image = StringPool.Of($"{prefix}01");
        frames.Prefix = prefix;
        frames.FrameIndex = 0;
    }

    /// <summary>Shows what a player wrote. A button translates it, and then switches between both texts.</summary>
    protected void ShowWriting(string label, string button, string text)
    {
        if (m_writing is null)
        {
            m_writing = Child<Label>(label);
            Child(button).SetListener(Translate);
        }
        m_written = text;
        m_translation = "";
        m_writing.Text = Markup.Escape(text);
    }

    protected override void OnCreated()
    {
        foreach (var plate in Child("plates")?.GetComponentsInChildren<Widget>() ?? [])
            plate.Depth = PlateDepth;
    }

    private void Translate()
    {
        if (m_translation != "")
            Switch();
        else
            Ask(m_written);

        void Ask(string text) => ZubUnionController.Translate(text, reply =>
        {
            if (this == null || m_written != text)
                return;
            var translation = reply.GetString("content");
            m_translation = translation == text ? "" : translation;
            if (m_translation != "")
                Switch();
        });

        void Switch() =>
            m_writing!.Text = Markup.Escape(m_writing.Text == Markup.Escape(m_written) ? m_translation : m_written);
    }
}
