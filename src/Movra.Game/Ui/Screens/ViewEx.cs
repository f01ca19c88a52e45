namespace Movra.Game;

/// <summary>What every screen does to the widgets below an object, by their names. A feature's own views build on these.</summary>
internal static class ViewEx
{
    public static void Put(this SceneObject scope, string label, object text) =>
        scope.GetWidget<Label>(label)!.Text = Convert.ToString(text, CultureInfo.InvariantCulture)!;

    public static void Reveal(this SceneObject scope, string name, bool isShown) => scope.FindDeep(name)!.SetActive(isShown);

    public static void Tap(this SceneObject scope, string button, Action handler) => scope.GetWidget<Button>(button).SetListener(handler);

    public static void Paint(this SceneObject scope, string sprite, string image) => scope.GetWidget<Sprite>(sprite).SetSpriteName(image);

    public static XList List(this SceneObject scope, string name) => scope.GetWidget<XList>(name)!;

    public static void OnClick(this SceneObject scope, string button, Action? click) => scope.FindDeep(button).SetListener(click);

    public static void Rewind(this SceneObject scope, string view) => scope.GetWidget<ScrollView>(view)!.ResetPosition();

    /// <summary>Shows one of the children of an object and hides the others.</summary>
    public static void ShowOnly(this SceneObject parent, string child)
    {
        foreach (var view in parent.GetSubObjects())
            view.SetActive(view.Name == child);
    }

    /// <summary>Fills a list anew, with an element for each item.</summary>
    public static void Fill<T>(this XList list, IEnumerable<T> items, Action<SceneObject, T> show)
    {
        list.Clear();
        foreach (var item in items)
            show(list.AddElement(false)!.Object, item);
    }
}
