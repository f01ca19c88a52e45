using System.Runtime.InteropServices;
using Movra.Engine.Drawing;

namespace Movra.Engine.Widgets;

/// <summary>
/// All running panels from back to front. Before each drawing it brings them up to date and numbers their queues.
/// </summary>
public sealed class PanelList
{
    /// <summary>Room between two runs for effects that are drawn among the widgets.</summary>
    private const int QueueStep = 4;

    private const int MaxRounds = 4;

    private readonly List<Panel> _panels = [];
    private readonly List<Occluder> _occluders = [];
    private bool _orderChanged;

    public PanelList()
    {
        // Made first, so that the sizes stand before the panels look at them.
        _ = WidgetLayout.Current;
        GameHost.Current.Drawing += Refresh;
    }

    public static PanelList Current => GameHost.Current.Service<PanelList>();

    /// <summary>From back to front.</summary>
    public IReadOnlyList<Panel> Panels
    {
        get
        {
            Sort();
            return _panels;
        }
    }

    internal void Add(Panel panel)
    {
        _panels.Add(panel);
        _orderChanged = true;
    }

    internal void Remove(Panel panel) => _panels.Remove(panel);

    internal void Add(Occluder cover) => _occluders.Add(cover);

    internal void Remove(Occluder cover)
    {
        _occluders.Remove(cover);
        SceneRenderer.Current.Occluder = null;
    }

    internal void MarkOrderChanged() => _orderChanged = true;

    private void Refresh()
    {
        if (!GameHost.Current.HasWindow)
            return;
        Sort();
        // An atlas that grows or begins anew while texts fetch their glyphs leaves the earlier ones with wrong places.
        for (var round = 0; round < MaxRounds; round++)
        {
            var glyphs = GlyphAtlas.Current.Version;
            foreach (var panel in CollectionsMarshal.AsSpan(_panels))
                panel.Refresh();
            if (GlyphAtlas.Current.Version == glyphs)
                break;
        }
        var queue = Panel.FirstQueue;
        foreach (var panel in CollectionsMarshal.AsSpan(_panels))
            queue = panel.NumberQueues(queue, QueueStep);
        SceneRenderer.Current.Occluder = FindFrontCover();
    }

    private (Camera Camera, int Queue)? FindFrontCover()
    {
        (Camera Camera, int Queue)? front = null;
        foreach (var cover in _occluders)
            if (cover.Find() is { } found && (front is not { } other || found.Queue > other.Queue))
                front = found;
        return front;
    }

    private void Sort()
    {
        if (!_orderChanged)
            return;
        _orderChanged = false;
        foreach (var panel in _panels)
            panel.FindOrder();
        _panels.Sort(Panel.InOrder);
    }
}
