using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace Movra.Game;

/// <summary>
/// The properties of one actor, as a tree. Every change fires an event "property_change.&lt;path&gt;" on the actor's
/// event bus.
/// </summary>
public sealed class PropController : XSmartBehaviour
{
    private const string ChangeEvent = "property_change";

    // Listeners that call another callback in the next frame, by owner, path and callback. They are reused, so that a
    // screen that registers each time it opens is still called only once.
    private readonly ConditionalWeakTable<XSmartBehaviour, Dictionary<(string Path, CsCallbackFunc Func), CsCallbackFunc>>
        m_nextFrameListeners = [];

    private EventController? m_eventCtrl;
    private JsonTree? m_changeArgs;

    /// <summary>
    /// The properties themselves, not a copy. Code that changes them directly has to fire the change event itself.
    /// </summary>
    [NotInTemplate]
    public JsonTree m_jsonTree { get; set; } = new();

    // The arguments of every event that reports the change of a single property.
    private JsonTree ChangeArgs => m_changeArgs ??= JsonTree.Create("go", Object);

    private EventController? Events =>
        m_eventCtrl != null ? m_eventCtrl : m_eventCtrl = Object.GetComponent<EventController>();

    public string GetString(string path, string def = "") => m_jsonTree.GetString(path, def);

    public List<string> GetStringList(string path) => m_jsonTree.GetStringList(path);

    public int GetInt(string path, int def = 0) => m_jsonTree.GetInt(path, def);

    public float GetFloat(string path, float def = 0) => m_jsonTree.GetFloat(path, def);

    public bool GetBool(string path, bool def = false) => m_jsonTree.GetBool(path, def);

    public long GetInt64(string path) => m_jsonTree.GetInt64(path);

    public DateTime GetTime(string path) => m_jsonTree.GetTime(path);

    public object? GetObject(string path) => m_jsonTree.GetObject(path);

    public JsonTree? GetSubJsonTree(string path) => m_jsonTree.GetSubJsonTree(path);

    [return: NotNullIfNotNull(nameof(def))]
    public JsonTree? GetSubJsonTree(string path, JsonTree? def) => m_jsonTree.GetSubJsonTree(path, def);

    public List<JsonTree> GetSubJsonTreeList(string path) => m_jsonTree.GetSubJsonTreeList(path);

    /// <summary>Whether a top-level property with this name exists.</summary>
    public bool ContainsKey(string name) => m_jsonTree.ContainsKey(name);

    /// <summary>Whether the player's account belongs to an administrator.</summary>
    public bool isAdmin() => GetBool("admin");

    public void SetString(string path, string value, bool fireEvent = true)
    {
        if (GetString(path) == value)
            return;
        m_jsonTree.SetString(path, value);
        OnChanged(path, fireEvent);
    }

    /// <param name="oneKey">Whether the path is a single key, even if it contains dots.</param>
    public void SetInt(string path, int value, bool fireEvent = true, bool oneKey = false)
    {
        if (GetInt(path, int.MinValue) == value)
            return;
        m_jsonTree.SetInt(path, value, oneKey);
        OnChanged(path, fireEvent);
    }

    public void SetFloat(string path, float value, bool fireEvent = true)
    {
        if (GetFloat(path) == value)
            return;
        m_jsonTree.SetFloat(path, value);
        OnChanged(path, fireEvent);
    }

    public void SetBool(string path, bool value, bool fireEvent = true)
    {
        if (GetBool(path) == value)
            return;
        m_jsonTree.SetBool(path, value);
        OnChanged(path, fireEvent);
    }

    public void SetInt64(string path, long value, bool fireEvent = true)
    {
        if (GetInt64(path) == value)
            return;
        m_jsonTree.SetInt64(path, value);
        OnChanged(path, fireEvent);
    }

    /// <summary>Stores an object itself, not a copy. Does nothing if the same object is already stored.</summary>
    public void SetObject(string path, object? value, bool fireEvent = true)
    {
        if (ReferenceEquals(GetObject(path), value))
            return;
        m_jsonTree.SetObject(path, value);
        OnChanged(path, fireEvent);
    }

    public void SetSubJsonTree(string path, JsonTree? tree, bool fireEvent = true) => SetObject(path, tree, fireEvent);

    public void SetSubJsonTreeList(string path, List<JsonTree>? list, bool fireEvent = true) =>
        SetObject(path, list, fireEvent);

    /// <summary>
    /// Writes the value of each path, or removes the path if its value is null. Then fires the events of all changes,
    /// those of nested paths first.
    /// </summary>
    public void UpdatePropertySet(JsonTree? change_set)
    {
        if (change_set is null)
            return;
        var changes = new JsonTree();
        List<string>? removed = null;
        foreach (var (path, value) in change_set)
        {
            if (value is null)
                (removed ??= []).Add(path);
            else
                SetObject(path, value, false);
            changes.SetObject(path, value);
        }
        foreach (var path in removed ?? [])
            m_jsonTree.Remove(path);
        FirePropertyChangeEvent(changes);
    }

    public void FirePropertyChangeEvent(string path) => FirePropertyChangeEvent(path, ChangeArgs);

    public void FirePropertyChangeEvent(string path, JsonTree arguments)
    {
        Span<char> name = stackalloc char[256];
        if (path != "" && name.TryWrite($"{ChangeEvent}.{path}", out var length))
            Events?.FireEvent(name[..length], arguments);
        else
            Events?.FireEvent(GetEventName(path), arguments);
    }

    public void FirePropertyChangeEvent(JsonTree change_set) =>
        Events?.FireEventTreeRecursive(change_set, ChangeEvent,
            JsonTree.Create("go", Object, "change_set", change_set));

    /// <summary>
    /// Registers a listener for changes at a path and below it. With an empty path, the listener receives all changes
    /// except those by <see cref="UpdatePropertySet"/>.
    /// </summary>
    public void SetPropertyChangeEventListener(string path, Component? owner, CsCallbackFunc func) =>
        Events?.SetEventListener(GetEventName(path), owner, func);

    /// <summary>
    /// Like <see cref="SetPropertyChangeEventListener"/>, but several changes in the same frame cause only one call, in
    /// the next frame.
    /// </summary>
    /// <param name="key">Identifies the call. If an owner has several listeners with the same key, only the first one
    /// that a change reaches in a frame is called.</param>
    public void SetPropertyChangeEventListenerNextFrameOnce(string path, string key, XSmartBehaviour owner,
        CsCallbackFunc func)
    {
        var listeners = m_nextFrameListeners.GetOrCreateValue(owner);
        if (!listeners.TryGetValue((path, func), out var listener))
        {
            listeners.Add((path, func), listener = e =>
            {
                // Copy the event, because the original returns to its pool after this call.
                var eventCopy = new XEvent { eventName = e.eventName, ps = e.ps };
                owner.NextFrameOnce(key, _ =>
                {
                    // The player may have signed out since the change, which destroys this object.
                    if (!Object.IsBeingDestroyed)
                        func(eventCopy);
                });
            });
        }
        SetPropertyChangeEventListener(path, owner, listener);
    }

    public void ClearPropertyChangeEventListener(string path, Component? owner, CsCallbackFunc func)
    {
        Events?.RemoveEventListener(GetEventName(path), owner, func);
        if (owner is XSmartBehaviour behaviour && m_nextFrameListeners.TryGetValue(behaviour, out var listeners)
            && listeners.Remove((path, func), out var listener))
            Events?.RemoveEventListener(GetEventName(path), owner, listener);
    }

    private static string GetEventName(string path) => path == "" ? ChangeEvent : $"{ChangeEvent}.{path}";

    private void OnChanged(string path, bool fireEvent)
    {
        if (fireEvent)
            FirePropertyChangeEvent(path);
    }
}
