using Movra.Engine.Templates;

namespace Movra.Engine.Animation;

/// <summary>
/// Takes the clips out of a template when it is loaded, and gives them in order to the components of the object that holds
/// them which have a list of clips. One is always an <see cref="Animator"/>.
/// </summary>
internal static class ClipBaker
{
    public static void Bake(TemplateNode root)
    {
        var found = new Dictionary<TemplateNode, List<Clip>>();
        Take(root, root, found);
        foreach (var (node, clips) in found)
        {
            if (!node.Components.Exists(c => c.Type == typeof(Animator)))
                node.Add(typeof(Animator));
            foreach (var component in node.Components)
                if (ListOf(component.Type) is { } list)
                    component.Set(list, new ConstantValue(clips));
        }
    }

    private static void Take(TemplateNode node, TemplateNode owner, Dictionary<TemplateNode, List<Clip>> found)
    {
        // An object that only holds clips together hands them on.
        var isHolder = node is { HasOwnName: false, Components.Count: 0, Children.Count: > 0, Parent: not null }
            && node.Children.TrueForAll(IsClip);
        if (!isHolder)
            owner = node;
        for (var i = 0; i < node.Children.Count; i++)
        {
            var child = node.Children[i];
            if (!IsClip(child))
            {
                var isEmpty = child.Children.Count == 0;
                Take(child, owner, found);
                if (isEmpty || child is not { Components.Count: 0, Children.Count: 0, HasOwnName: false })
                    continue;
            }
            else if (Read(child) is { } clip)
            {
                if (!found.TryGetValue(owner, out var clips))
                    found.Add(owner, clips = []);
                clips.Add(clip);
            }
            node.Children.RemoveAt(i--);
        }
    }

    private static bool IsClip(TemplateNode node) => node.Components.Exists(c => c.Type == typeof(ClipElement));

    private static Clip? Read(TemplateNode node)
    {
        try
        {
            var clip = new ClipElement();
            node.Components.Find(c => c.Type == typeof(ClipElement))!.Apply(clip, default);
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
