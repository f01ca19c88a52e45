namespace Movra.Game;

/// <summary>
/// Extension methods with which all screens fill the widgets below an object, by name. Features have their own, which
/// use these.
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

    /// <summary>Shows an image, or hides the sprite if the name is empty.</summary>
    public static void SetSpriteOrHide(this SceneObject scope, string sprite, string image)
    {
        scope.SetActive(sprite, image.Length > 0);
        if (image.Length > 0)
            scope.SetSprite(sprite, image);
    }

    /// <summary>Enables or disables a button. A disabled button is grey.</summary>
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

    /// <summary>Clears a list and adds an element for each item.</summary>
    public static void Fill<T>(this XList list, IEnumerable<T> items, Action<SceneObject, T> show)
    {
        list.Clear();
        foreach (var item in items)
            show(list.AddElement(false)!.Object, item);
    }

    /// <summary>
    /// Fills a list like <see cref="Fill"/>, but reuses its elements. This is faster for long lists that change little.
    /// </summary>
    public static void Refill<T>(this XList list, IReadOnlyList<T> items, Action<SceneObject, T> show)
    {
        list.Resize(items.Count);
        for (var i = 0; i < items.Count; i++)
            show(list[i].Object, items[i]);
    }

    /// <summary>
    /// Fills a list like <see cref="Refill"/>, but each item keeps its own element when other items come or go, because
    /// the player may be dragging it or typing in it.
    /// </summary>
    /// <param name="name">Returns the name of an item, which its element also gets.</param>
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

    /// <summary>Returns the count selector below an object, and lets the player type the number too.</summary>
    public static XNumSelectProcessBar SetUpCountSelector(this SceneObject scope)
    {
        var (selector, area) = (scope.GetWidget<XNumSelectProcessBar>("NumSelectBar"), scope.Need("numArea"));
        area.SetListener(() => UINumInput.Show(area, typed => selector.SetNum(typed.GetInt("num"))));
        return selector;
    }

    /// <summary>Sets up a count selector that starts at 1. The count is only 0 if nothing is available.</summary>
    public static void SetUpFromOne(this XNumSelectProcessBar selector, int max, int count, Action changed)
    {
        selector.minNum = 1;
        selector.SetNum(max, XNumSelectProcessBar.NumDisplayFormat.Num, changed.Invoke);
        selector.SetNum(count);
    }

    /// <summary>
    /// Starts the "ProgressBar" and the countdown "Time" below an object, with <paramref name="left"/> of
    /// <paramref name="total"/> seconds remaining.
    /// </summary>
    public static void StartTimer(this SceneObject scope, int left, int total, StdCallbackFunc? onEnd,
        bool empties = false)
    {
        scope.GetWidget<XProgressSlideBar>("ProgressBar").StartProgress(left, Math.Max(left, total), empties);
        scope.GetWidget<XCountdown>("Time").StartCountdown(left, onEnd);
    }
}
