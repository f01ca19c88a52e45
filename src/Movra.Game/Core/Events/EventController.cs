using System.Buffers;

namespace Movra.Game;

/// <summary>
/// An event bus. Firing "a.b" calls the listeners of "a", then those of "a.b", always the newest first. Listeners whose
/// owner is disabled or hidden are skipped. Listeners whose owner has been destroyed are removed.
/// </summary>
public sealed class EventController : XBattleSmartBehaviour
{
    private readonly Dictionary<string, EventListeners> m_eventMap = new(StringComparer.Ordinal);

    /// <summary>Registers a listener. An existing listener with the same owner and callback is replaced.</summary>
    /// <param name="once">Whether to remove the listener after its first call.</param>
    public void SetEventListener(string name, Component? owner, CsCallbackFunc callback, bool once = false)
    {
        if (!m_eventMap.TryGetValue(name, out var listeners))
            m_eventMap.Add(name, listeners = new EventListeners(name));
        listeners.Add(owner, callback, once);
    }

    public void RemoveEventListener(string name, Component? owner, CsCallbackFunc callback)
    {
        if (m_eventMap.TryGetValue(name, out var listeners))
            listeners.Remove(owner, callback);
    }

    /// <summary>
    /// Fires an event for each leading part of a dotted name, then for the whole name: "a", "a.b", "a.b.c".
    /// </summary>
    public void FireEvent(ReadOnlySpan<char> name, JsonTree? arguments)
    {
        for (var i = 0; i < name.Length; i++)
        {
            if (name[i] == '.')
                Fire(name[..i], arguments);
        }
        Fire(name, arguments);
    }

    public void FireEvent(XEvent e) => FireEvent(e.eventName, e.ps);

    /// <summary>Fires an event only for this exact name, not for its leading parts.</summary>
    public void FireEventDirect(string name, JsonTree? arguments) => Fire(name, arguments);

    /// <summary>
    /// Fires an event for every node of a tree, named after the path of the node. Nested nodes come first.
    /// </summary>
    public void FireEventTreeRecursive(JsonTree change_set, string? _parent_path, JsonTree? arguments)
    {
        var path = ArrayPool<char>.Shared.Rent(256);
        var start = string.IsNullOrEmpty(_parent_path) ? 0 : Append(ref path, 0, _parent_path);
        FireTree(change_set, ref path, start, arguments);
        ArrayPool<char>.Shared.Return(path);
    }

    public void ClearAllEvent()
    {
        foreach (var listeners in m_eventMap.Values)
            listeners.Clear();
        m_eventMap.Clear();
    }

    private void FireTree(JsonTree tree, ref char[] path, int parentLength, JsonTree? arguments)
    {
        // Iterates over a copy, because listeners may change the tree, which is often part of the property store.
        var pairs = ArrayPool<KeyValuePair<string, object?>>.Shared.Rent(tree.Count + (tree.prototype?.Count ?? 0));
        try
        {
            var count = 0;
            foreach (var pair in tree)
                pairs[count++] = pair;
            foreach (var (key, value) in pairs.AsSpan(0, count))
            {
                var length = parentLength;
                if (length > 0)
                    length = Append(ref path, length, ".");
                length = Append(ref path, length, key);
                if (value is JsonTree branch)
                    FireTree(branch, ref path, length, arguments);
                Fire(path.AsSpan(0, length), arguments);
            }
        }
        catch (Exception e)
        {
            GlobalManager.LogError($"{e} {tree}");
        }
        finally
        {
            ArrayPool<KeyValuePair<string, object?>>.Shared.Return(pairs, clearArray: true);
        }
    }

    private void Fire(ReadOnlySpan<char> name, JsonTree? arguments)
    {
        if (m_eventMap.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(name, out var listeners))
            listeners.Fire(arguments ?? JsonTree.Empty);
    }

    private static int Append(ref char[] path, int length, string text)
    {
        if (length + text.Length > path.Length)
        {
            var largerBuffer = ArrayPool<char>.Shared.Rent((length + text.Length) * 2);
            path.AsSpan(0, length).CopyTo(largerBuffer);
            ArrayPool<char>.Shared.Return(path);
            path = largerBuffer;
        }
        text.CopyTo(path.AsSpan(length));
        return length + text.Length;
    }
}
