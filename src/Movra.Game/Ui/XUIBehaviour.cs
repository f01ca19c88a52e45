namespace Movra.Game;

/// <summary>Base of the game's own widgets.</summary>
public abstract class XUIBehaviour : XSmartBehaviour
{
    /// <summary>The first component of a kind on the descendant of a name or path, or below it.</summary>
    public T? xWidget<T>(string name) where T : class => Object.FindDeep(name)?.GetComponentInChildren<T>();
}
