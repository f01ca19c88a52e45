using Movra.Engine.Templates;

namespace Movra.Engine.Animation;

/// <summary>
/// Takes the clips out of a template when it is loaded. Each goes, in order, to the lists of clips on the nearest object
/// above that has any, or else to an <see cref="Animator"/> on the model itself.
/// </summary>
internal static class ClipBaker
{
    public static void Bake(TemplateNode root)
    {
        var found = new Dictionary<TemplateNode, List<Clip>>();
        Take(root, root, found);
        foreach (var (node, clips) in found)
        {
            if (!node.Components.Exists(c => ListOf(c.Type) != null))
                node.Add(typeof(Animator));
            foreach (var component in node.Components)
                if (ListOf(component.Type) is { } list)
                    component.Set(list, new ConstantValue(clips));
        }
    }

    private static void Take(TemplateNode node, TemplateNode owner, Dictionary<TemplateNode, List<Clip>> found)
    {
        if (node.Components.Exists(c => ListOf(c.Type) != null))
            owner = node;
        for (var i = 0; i < node.Children.Count; i++)
        {
            var child = node.Children[i];
            if (child.Components.Find(c => c.Type == typeof(ClipElement)) is { } element)
            {
                if (!found.TryGetValue(owner, out var clips))
                    found.Add(owner, clips = []);
                if (Read(child, element) is { } clip)
                    clips.Add(clip);
                node.Children.RemoveAt(i--);
                continue;
            }
            var before = child.Children.Count;
            Take(child, owner, found);
            // An object that only held clips together has done its work.
            if (before > 0 && child is { Children.Count: 0, Components.Count: 0 })
                node.Children.RemoveAt(i--);
        }
    }

    private static Clip? Read(TemplateNode node, TemplateComponent element)
    {
        try
        {
            var clip = new ClipElement();
            element.Apply(clip, default);
            var tracks = new List<ClipTrack>();
            foreach (var child in node.Children)
            {
                if (child.Components.Find(c => c.Type == typeof(TrackElement)) is not { } source)
                    continue;
                var track = new TrackElement();
                source.Apply(track, default);
                tracks.Add(new ClipTrack(track.Of, track.Moves, track.Turns, track.Sizes));
            }
            return clip.ToClip(node.Name, tracks);
        }
        catch (FormatException e)
        {
            Log.Error($"the clip {node.Name} is left out: {e.Message}");
            return null;
        }
    }

    private static ComponentSettings.Setting? ListOf(Type type) =>
        ComponentSettings.Of(type).All.FirstOrDefault(s => s.Type == typeof(List<Clip>) || s.Type == typeof(IReadOnlyList<Clip>));
}
