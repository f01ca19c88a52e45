namespace Movra.Game;

/// <summary>
/// Base of classes that hold a widget's children in typed properties, named after the children. Each such class is
/// named "Skin" plus the name of the widget's object.
/// </summary>
public class BaseSkin
{
    public virtual void OnStart(XUIBehaviour component)
    {
    }

    /// <summary>Returns the child at a path. Throws if it is missing.</summary>
    protected static SceneObject Child(XUIBehaviour component, string path) =>
        component.Object.FindSubObject(path)
            ?? throw new InvalidOperationException($"{component.Object.Path} has no child {path}");

    protected static T Child<T>(XUIBehaviour component, string path) where T : class =>
        Child(component, path).GetComponent<T>()
            ?? throw new InvalidOperationException($"{component.Object.Path}/{path} has no {typeof(T).Name}");
}
