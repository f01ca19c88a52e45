namespace Movra.Game;

/// <summary>Extension methods for widgets and their objects.</summary>
public static partial class WidgetEx
{
    /// <summary>
    /// Finds the descendant at a path, and returns the first component of a type on that object or below it. The path
    /// is a name or "a/b" and can begin at any depth. Throws if there is no such component.
    /// </summary>
    public static T GetWidget<T>(this SceneObject obj, string path) where T : class =>
        obj.Need(path).NeedInChildren<T>();

    public static T GetWidget<T>(this LayoutBox widget, string path) where T : class =>
        widget.Object.GetWidget<T>(path);

    /// <summary>
    /// As <see cref="GetWidget{T}(SceneObject, string)"/>, but returns null if there is no such component.
    /// </summary>
    public static T? FindWidget<T>(this SceneObject? obj, string path) where T : class =>
        obj?.FindDeep(path)?.GetComponentInChildren<T>();

    public static T? FindWidget<T>(this LayoutBox? widget, string path) where T : class =>
        widget?.Object.FindWidget<T>(path);

    /// <summary>
    /// Returns the component of a type on the object at a path that starts with a direct child; null if there is none.
    /// </summary>
    public static T? GetSubObjectWidget<T>(this SceneObject? obj, string name) where T : class =>
        obj?.FindSubObject(name)?.GetComponent<T>();

    public static T? GetSubObjectWidget<T>(this LayoutBox? widget, string name) where T : class =>
        widget?.Object.GetSubObjectWidget<T>(name);

    /// <summary>Limits a value to a range. NaN counts as lower than every number and becomes the minimum.</summary>
    public static T XClamp<T>(this T value, T min, T max) where T : IComparable<T> =>
        value.CompareTo(min) < 0 ? min : value.CompareTo(max) <= 0 ? value : max;
}
