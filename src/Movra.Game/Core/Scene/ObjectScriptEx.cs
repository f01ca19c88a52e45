/*
 * Wraps a scene object so that callers can reach its descendants by name or index and change its
 * widgets in one call. The widget methods go through the private Find, which searches again on
 * each call, so no reference is kept that could go stale. A widget setter does nothing if its
 * widget is missing, except SetXLabelText, which logs an error. Methods ending in Ex return this
 * same component on the object found, so calls can be chained down the tree.
 */
namespace Movra.Game;

/// <summary>
/// Gives templates and configuration access to an object and its widgets. Each setter changes the first widget of the
/// matching type.
/// </summary>
public sealed class ObjectScriptEx : Component
{
    /// <summary>
    /// Holds the values of SetUserData, apart from the properties that GetSubJsonTree reads.
    /// </summary>
    private readonly JsonTree m_ps = new();

    public SceneObject? FindSubObject(string name) => Object.FindSubObjectRecursive(name);

    public ObjectScriptEx? FindSubObjectEx(string name) => FindSubObject(name)?.CheckAddComponent<ObjectScriptEx>();

    [Callable]
    public void SetActive(bool on) => Object.SetActive(on);

    public bool IsActive() => Object.ActiveSelf;

    public int GetSubObjectCount() => Object.ChildCount;

    /// <summary>
    /// Takes k from 0 to GetSubObjectCount() - 1. Children being destroyed aren't skipped here,
    /// unlike in SceneObjectEx.GetSubObjects.
    /// </summary>
    public SceneObject GetSubObject(int k) => Object.Children[k];

    public ObjectScriptEx GetSubObjectEx(int k) => GetSubObject(k).CheckAddComponent<ObjectScriptEx>();

    public JsonTree? GetSubJsonTree(string name) => Object.FindPropController()?.GetSubJsonTree(name);

    public void SetUserData(string name, object? value) => m_ps.SetObject(name, value);

    public object? GetUserData(string name) => m_ps.GetObject(name);

    [Callable]
    public void SetButtonSprite(string name)
    {
        if (Find<Button>() is { } button)
            button.Image = name;
    }

    [Callable]
    public void SetButtonEnable(bool on)
    {
        if (Find<Button>() is { } button)
            button.Enabled = on;
    }

    /// <summary>
    /// Also false if there is no button.
    /// </summary>
    public bool IsButtonEnabled() => Find<Button>() is { Enabled: true };

    public ObjectScriptEx? FindButtonEx() => Find<Button>()?.Object.CheckAddComponent<ObjectScriptEx>();

    public Label? FindLabel() => Find<Label>();

    public string GetLabelText() => Find<Label>()?.Text ?? "";

    [Callable]
    public void SetLabelText(string text)
    {
        if (Find<Label>() is { } label)
            label.Text = text;
    }

    /// <summary>
    /// Sets the text of the label under the child "Value". Used for widgets with a caption and a value.
    /// </summary>
    [Callable]
    public void SetXLabelText(string text)
    {
        if (FindSubObject("Value")?.GetComponentInChildren<Label>() is { } label)
            label.Text = text;
        else
            Log.Error($"{Object.Path} has no label \"Value\": please check its template");
    }

    /// <summary>
    /// Passes on the filled fraction: 30 of 120 sets the slider to 0.25. max must not be zero, as
    /// float division then gives infinity or NaN instead of throwing.
    /// </summary>
    public void SetProccessBar(float current, float max) => SetProccessBar(current / max);

    [Callable]
    public void SetProccessBar(float f)
    {
        if (Find<Slider>() is { } slider)
            slider.Value = f;
    }

    [Callable]
    public void RemoveAllChildren() => UIMgr.instance.RemoveAllChildren(Object);

    private T? Find<T>() where T : class => Object.GetComponentInChildren<T>();
}
