namespace Movra.Game;

/// <summary>
/// Extension methods that find widgets below an object by name and fill them. They are shared by all screens.
/// </summary>
internal static class ViewEx
{
    public static void SetText(this SceneObject parent, string labelName, object text) =>
        parent.GetWidget<Label>(labelName).Text = NumberFormat.Format(text);

    public static void SetTextKey(this SceneObject parent, string labelName, string key) =>
        parent.SetText(labelName, Localization.Get(key));

    public static void SetActive(this SceneObject parent, string name, bool isShown) =>
        parent.Need(name).SetActive(isShown);

    public static void SetSprite(this SceneObject parent, string widgetName, string? spriteName) =>
        parent.GetWidget<Sprite>(widgetName).SetSpriteName(spriteName);

    /// <summary>Shows an image in a sprite, or hides the sprite if <paramref name="spriteName"/> is empty.</summary>
    public static void SetSpriteOrHide(this SceneObject parent, string widgetName, string spriteName)
    {
        parent.SetActive(widgetName, spriteName.Length > 0);
        if (spriteName.Length > 0)
            parent.SetSprite(widgetName, spriteName);
    }

    /// <summary>Enables or disables a button. A disabled button is grey.</summary>
    public static void SetEnabled(this Button button, bool isEnabled)
    {
        button.Enabled = isEnabled;
        button.Object.GetComponent<Widget>().SetGrey(!isEnabled);
    }

    public static XList List(this SceneObject parent, string name) => parent.GetWidget<XList>(name);

    public static void OnTap(this SceneObject parent, string name, Action? handler) =>
        parent.Need(name).SetListener(handler);

    public static void ScrollToStart(this SceneObject parent, string scrollViewName) =>
        parent.GetWidget<ScrollView>(scrollViewName).ResetPosition();

    /// <summary>Shows one of the children of an object and hides the others.</summary>
    public static void ShowOnly(this SceneObject parent, string childName)
    {
        foreach (var sibling in parent.GetSubObjects())
            sibling.SetActive(sibling.Name == childName);
    }

    /// <summary>Clears a list and adds an element for each item.</summary>
    public static void Fill<T>(this XList list, IEnumerable<T> items, Action<SceneObject, T> fillElement)
    {
        list.Clear();
        foreach (var item in items)
            fillElement(list.AddElement(false)!.Object, item);
    }

    /// <summary>
    /// Fills a list like <see cref="Fill"/>, but reuses its elements. This is faster for long lists that change little.
    /// </summary>
    public static void Refill<T>(this XList list, IReadOnlyList<T> items, Action<SceneObject, T> fillElement)
    {
        list.Resize(items.Count);
        for (var i = 0; i < items.Count; i++)
            fillElement(list[i].Object, items[i]);
    }

    /// <summary>
    /// Fills a list like <see cref="Refill"/>, but each item keeps its own element when other items come or go, because
    /// the player may be dragging it or typing in it.
    /// </summary>
    /// <param name="getName">Returns the unique name of an item. The item's element gets the same name.</param>
    public static void RefillByName<T>(
        this XList list, IReadOnlyList<T> items, Func<T, string> getName, Action<SceneObject, T> fillElement)
    {
        foreach (var removed in list.Where(row => items.All(item => getName(item) != row.Object.Name)).ToList())
            list.RemoveElementBySceneObject(removed.Object);
        foreach (var (index, item) in items.Index())
        {
            var row = list.FirstOrDefault(row => row.Object.Name == getName(item)) ?? list.AddElement(false)!;
            (row.Object.Name, row.Object.SiblingIndex) = (getName(item), index);
            fillElement(row.Object, item);
        }
    }

    /// <summary>
    /// Returns the count selector below an object. Also lets the player enter the number on a number pad.
    /// </summary>
    public static XNumSelectProcessBar SetUpCountSelector(this SceneObject parent)
    {
        var (selector, area) = (parent.GetWidget<XNumSelectProcessBar>("NumSelectBar"), parent.Need("numArea"));
        area.SetListener(() => UINumInput.Show(area, typed => selector.SetNum(typed.GetInt("num"))));
        return selector;
    }

    /// <summary>Sets up a count selector with a minimum of 1, or of 0 if <paramref name="max"/> is 0.</summary>
    public static void SetUpWithMinimumOne(this XNumSelectProcessBar selector, int max, int count, Action onChanged)
    {
        selector.minNum = 1;
        selector.SetNum(max, XNumSelectProcessBar.NumDisplayFormat.Num, onChanged.Invoke);
        selector.SetNum(count);
    }

    /// <summary>
    /// Starts the "ProgressBar" and the countdown "Time" below an object, with <paramref name="secondsLeft"/> of
    /// <paramref name="totalSeconds"/> seconds remaining.
    /// </summary>
    public static void StartTimer(this SceneObject parent, int secondsLeft, int totalSeconds, StdCallbackFunc? onEnd,
        bool empties = false)
    {
        parent.GetWidget<XProgressSlideBar>("ProgressBar")
            .StartProgress(secondsLeft, Math.Max(secondsLeft, totalSeconds), empties);
        parent.GetWidget<XCountdown>("Time").StartCountdown(secondsLeft, onEnd);
    }
}
