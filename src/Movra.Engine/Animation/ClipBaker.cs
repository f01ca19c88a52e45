using Movra.Engine.Templates;

namespace Movra.Engine.Animation;

/// <summary>
/// Takes the clips out of a template when it is loaded, and gives them in order to the components of the object that
/// holds them which have a list of clips. One is always an <see cref="Animator"/>.
/// </summary>
internal static class ClipBaker
{
    public static void Bake(TemplateNode root)
    {
        var found = new Dictionary<TemplateNode, List<TemplateNode>>();
        Take(root, root, found);
        foreach (var (node, elements) in found)
        {
            var clips = Read(node, elements);
            if (!node.Components.Exists(c => c.Type == typeof(Animator)))
                node.Add(typeof(Animator));
            foreach (var component in node.Components)
                if (ListOf(component.Type) is { } list)
                    component.Set(list, new ConstantValue(clips));
        }
    }

    private static void Take(TemplateNode node, TemplateNode owner, Dictionary<TemplateNode, List<TemplateNode>> found)
    {
        if (!IsHolder(node))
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
            else
            {
                if (!found.TryGetValue(owner, out var elements))
                    found.Add(owner, elements = []);
                elements.Add(child);
            }
            node.Children.RemoveAt(i--);
        }
    }

    /// <summary>An object that only holds clips together hands them on.</summary>
    private static bool IsHolder(TemplateNode node) =>
        node is { HasOwnName: false, Components.Count: 0, Children.Count: > 0, Parent: not null }
        && node.Children.TrueForAll(child => IsClip(child) || IsHolder(child));

    private static bool IsClip(TemplateNode node) =>
        node.Components.Exists(c => c.Type == typeof(ClipElement) || c.Type == typeof(PoseElement));

    /// <summary>Poses are written before the clips that use them.</summary>
    private static List<Clip> Read(TemplateNode owner, List<TemplateNode> elements)
    {
        var poses = new PoseLibrary(owner);
        var clips = new List<Clip>();
        foreach (var node in elements)
        {
            try
            {
                if (Element<PoseElement>(node) is { } pose)
                    poses.Add(node.Name, pose);
                if (Element<ClipElement>(node) is not { } clip)
                    continue;
                var own = node.Children.Select(Element<TrackElement>).OfType<TrackElement>()
                    .Select(track => new ClipTrack(track.Of, track.Moves, track.Turns, track.Sizes));
                clips.Add(clip.ToClip(node.Name, [.. poses.Tracks(clip.Poses, clip.Keeps), .. own]));
            }
            catch (FormatException e)
            {
                Log.Error($"the clip {node.Name} is left out: {e.Message}");
            }
        }
        return clips;
    }

    private static T? Element<T>(TemplateNode node)
        where T : Component, new()
    {
        if (node.Components.Find(c => c.Type == typeof(T)) is not { } source)
            return null;
        var element = new T();
        source.Apply(element, default);
        return element;
    }

    private static ComponentSettings.Setting? ListOf(Type type) =>
        ComponentSettings.Of(type).All.FirstOrDefault(s =>
            s.Type == typeof(List<Clip>) || s.Type == typeof(IReadOnlyList<Clip>));
}
