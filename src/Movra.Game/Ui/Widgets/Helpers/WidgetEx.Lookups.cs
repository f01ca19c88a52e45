namespace Movra.Game;

/// <summary>What the widgets of the engine lack.</summary>
public static partial class WidgetEx
{
    /// <summary>
    /// The first component of a kind on the descendant of a name or "a/b" path, which may begin at any depth, or below
    /// it. It has to be there.
    /// </summary>
    public static T GetWidget<T>(this SceneObject go, string path) where T : class => go.Need(path).NeedInChildren<T>();

    public static T GetWidget<T>(this LayoutBox widget, string path) where T : class =>
        widget.Object.GetWidget<T>(path);

    /// <summary>As <see cref="GetWidget{T}(SceneObject, string)"/>, for one that may be missing.</summary>
    public static T? FindWidget<T>(this SceneObject? go, string path) where T : class =>
        go?.FindDeep(path)?.GetComponentInChildren<T>();

    public static T? FindWidget<T>(this LayoutBox? widget, string path) where T : class =>
        widget?.Object.FindWidget<T>(path);

    /// <summary>The component of a kind on the object at a path that starts at the direct children.</summary>
    public static T? GetSubObjectWidget<T>(this SceneObject? go, string name) where T : class =>
        go?.FindSubObject(name)?.GetComponent<T>();

    public static T? GetSubObjectWidget<T>(this LayoutBox? widget, string name) where T : class =>
        widget?.Object.GetSubObjectWidget<T>(name);

    /// <summary>A value held between two others, in the type's own order: no number counts as the lowest one.</summary>
    public static T XClamp<T>(this T val, T min, T max) where T : IComparable<T> =>
        val.CompareTo(min) < 0 ? min : val.CompareTo(max) <= 0 ? val : max;
}
