using Movra.Engine.Templates;

namespace Movra.Engine.Animation;

/// <summary>
/// Converts the clip elements of a template into clips when the template is loaded. The object that contains the
/// elements gets an <see cref="Animator"/> if it has none, and all its components with a list of clips receive the
/// clips.
/// </summary>
internal static class ClipBaker
{
    public static void Bake(TemplateNode root)
    {
        var elementsByOwner = new Dictionary<TemplateNode, List<TemplateNode>>();
        CollectClips(root, root, elementsByOwner);
        foreach (var (node, elements) in elementsByOwner)
        {
            var clips = CreateClips(node, elements);
            if (!node.Components.Exists(c => c.Type == typeof(Animator)))
                node.Add(typeof(Animator));
            foreach (var component in node.Components)
                if (FindClipList(component.Type) is { } clipListSetting)
                    component.Set(clipListSetting, new ConstantValue(clips));
        }
    }

    private static void CollectClips(TemplateNode node, TemplateNode owner, Dictionary<TemplateNode,
        List<TemplateNode>> elementsByOwner)
    {
        if (!IsClipGroup(node))
            owner = node;
        for (var i = 0; i < node.Children.Count; i++)
        {
            var child = node.Children[i];
            if (!IsClip(child))
            {
                var isEmpty = child.Children.Count == 0;
                CollectClips(child, owner, elementsByOwner);
                if (isEmpty || child is not { Components.Count: 0, Children.Count: 0, HasOwnName: false })
                    continue;
            }
            else
            {
                if (!elementsByOwner.TryGetValue(owner, out var elements))
                    elementsByOwner.Add(owner, elements = []);
                elements.Add(child);
            }
            node.Children.RemoveAt(i--);
        }
    }

    /// <summary>
    /// Whether a node only groups clips. The clips then belong to the object that contains the group.
    /// </summary>
    private static bool IsClipGroup(TemplateNode node) =>
        node is { HasOwnName: false, Components.Count: 0, Children.Count: > 0, Parent: not null }
        && node.Children.TrueForAll(child => IsClip(child) || IsClipGroup(child));

    private static bool IsClip(TemplateNode node) =>
        node.Components.Exists(c => c.Type == typeof(ClipElement) || c.Type == typeof(PoseElement));

    /// <summary>Creates clips from their elements. A pose element has to come before the clips that use it.</summary>
    private static List<Clip> CreateClips(TemplateNode owner, List<TemplateNode> elements)
    {
        var poses = new PoseLibrary(owner);
        var clips = new List<Clip>();
        foreach (var node in elements)
        {
            try
            {
                if (CreateElement<PoseElement>(node) is { } pose)
                    poses.Add(node.Name, pose);
                if (CreateElement<ClipElement>(node) is not { } clipElement)
                    continue;
                var ownTracks = node.Children.Select(CreateElement<TrackElement>).OfType<TrackElement>()
                    .Select(track => new ClipTrack(track.Of, track.Moves, track.Turns, track.Sizes));
                clips.Add(clipElement.ToClip(node.Name,
                    [.. poses.CreateTracks(clipElement.Poses, clipElement.Keeps), .. ownTracks]));
            }
            catch (FormatException e)
            {
                Log.Error($"the clip {node.Name} can't be read: {e.Message}");
            }
        }
        return clips;
    }

    private static T? CreateElement<T>(TemplateNode node)
        where T : Component, new()
    {
        if (node.Components.Find(c => c.Type == typeof(T)) is not { } component)
            return null;
        var element = new T();
        component.Apply(element, default);
        return element;
    }

    private static ComponentSettings.Setting? FindClipList(Type type) =>
        ComponentSettings.Of(type).All.FirstOrDefault(s =>
            s.Type == typeof(List<Clip>) || s.Type == typeof(IReadOnlyList<Clip>));
}
