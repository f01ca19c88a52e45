namespace Movra.Game;

/// <summary>Opens, stacks and closes the screens.</summary>
public partial class UIMgr : XSmartBehaviour
{
    /// <summary>The size for which screens are laid out.</summary>
    public static readonly Vector2 desktopSize = new(640, 1024);

    public static UIMgr instance { get; private set; } = null!;

    public SceneObject? ShowUI(string name) => ShowUI(name, JsonTree.Empty);

    /// <summary>Opens a screen by name with its arguments; null when it can't be made.</summary>
    public SceneObject? ShowUI(string name, JsonTree ps, bool isRestore = false) => null;

    public void CloseUI(string name)
    {
    }

    /// <summary>Closes and destroys every screen.</summary>
    public void ResetAllUI()
    {
    }

    public void RemoveAllChildren(SceneObject go) => go.DestroyAllChildren();

    protected override void OnCreated() => instance = this;
}
