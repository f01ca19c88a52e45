namespace Movra.Game;

/// <summary>
/// Base of the bindings: classes that hold a widget's children in typed fields, named like the children. One is made
/// for each widget whose object has the name of the class without "Skin".
/// </summary>
public class BaseSkin
{
    public virtual void OnStart(XUIBehaviour component)
    {
    }

    /// <summary>The child at a path; it has to be there.</summary>
    protected static SceneObject Child(XUIBehaviour component, string path) =>
        component.Object.FindSubObject(path)
            ?? throw new InvalidOperationException($"{component.Object.Path} has no child {path}");

    protected static T Child<T>(XUIBehaviour component, string path) where T : class =>
        Child(component, path).GetComponent<T>()
            ?? throw new InvalidOperationException($"{component.Object.Path}/{path} has no {typeof(T).Name}");
}
