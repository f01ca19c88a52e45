namespace Movra.Game;

/// <summary>
/// What every screen does to the widgets below an object, by their names. A feature's own views build on these.
/// </summary>
internal static class ViewEx
{
    public static void SetText(this SceneObject scope, string label, object text) =>
        scope.GetWidget<Label>(label).Text = NumberFormat.Text(text);

    public static void SetTextKey(this SceneObject scope, string label, string key) =>
        scope.SetText(label, Localization.Get(key));

    public static void SetActive(this SceneObject scope, string name, bool isShown) =>
        scope.Need(name).SetActive(isShown);

    public static void SetSprite(this SceneObject scope, string sprite, string? image) =>
        scope.GetWidget<Sprite>(sprite).SetSpriteName(image);

    /// <summary>Shows a sprite, or hides it for an empty name.</summary>
    public static void SetSpriteOrHide(this SceneObject scope, string sprite, string image)
    {
        scope.SetActive(sprite, image.Length > 0);
        if (image.Length > 0)
            scope.SetSprite(sprite, image);
    }

    /// <summary>A button that can't be used is grey.</summary>
    public static void SetEnabled(this Button button, bool isUsable)
    {
        button.Enabled = isUsable;
        button.Object.GetComponent<Widget>().SetGrey(!isUsable);
    }

    public static XList List(this SceneObject scope, string name) => scope.GetWidget<XList>(name);

    public static void OnTap(this SceneObject scope, string name, Action? handler) =>
        scope.Need(name).SetListener(handler);

    public static void ScrollToStart(this SceneObject scope, string view) =>
        scope.GetWidget<ScrollView>(view).ResetPosition();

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

    /// <summary>
    /// As <see cref="Fill"/>, but the elements that are there stay, which is quicker for long lists that change little.
    /// </summary>
    public static void Refill<T>(this XList list, IReadOnlyList<T> items, Action<SceneObject, T> show)
    {
        list.Resize(items.Count);
        for (var i = 0; i < items.Count; i++)
            show(list[i].Object, items[i]);
    }

    /// <summary>
    /// As <see cref="Refill"/>, but each item keeps its own element, whatever comes or goes beside it: the player may
    /// be dragging or typing there.
    /// </summary>
    /// <param name="name">The item's, which its element gets.</param>
    public static void RefillByName<T>(
        this XList list, IReadOnlyList<T> items, Func<T, string> name, Action<SceneObject, T> show)
    {
        foreach (var gone in list.Where(row => items.All(item => name(item) != row.Object.Name)).ToList())
            list.RemoveElementBySceneObject(gone.Object);
        foreach (var (place, item) in items.Index())
        {
            var row = list.FirstOrDefault(row => row.Object.Name == name(item)) ?? list.AddElement(false)!;
            (row.Object.Name, row.Object.SiblingIndex) = (name(item), place);
            show(row.Object, item);
        }
    }

    /// <summary>The count selector below an object, whose number can also be typed.</summary>
    public static XNumSelectProcessBar CountSelector(this SceneObject scope)
    {
        var (selector, area) = (scope.GetWidget<XNumSelectProcessBar>("NumSelectBar"), scope.Need("numArea"));
        area.SetListener(() => UINumInput.Show(area, typed => selector.SetNum(typed.GetInt("num"))));
        return selector;
    }

    /// <summary>Sets a selector up whose count stays above 0 while there is anything to choose.</summary>
    public static void OfferAtLeastOne(this XNumSelectProcessBar selector, int max, int count, Action changed)
    {
        selector.minNum = 1;
        selector.SetNum(max, XNumSelectProcessBar.NumDisplayFormat.Num, changed.Invoke);
        selector.SetNum(count);
    }

    /// <summary>
    /// Runs the "ProgressBar" and the countdown "Time" below an object through the rest of a longer time.
    /// </summary>
    public static void RunTimer(this SceneObject scope, int left, int total, StdCallbackFunc? over,
        bool empties = false)
    {
        scope.GetWidget<XProgressSlideBar>("ProgressBar").StartProgress(left, Math.Max(left, total), empties);
        scope.GetWidget<XCountdown>("Time").StartCountdown(left, over);
    }
}
