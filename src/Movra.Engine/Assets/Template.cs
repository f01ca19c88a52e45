using System.Numerics;
using Movra.Engine.Templates;

namespace Movra.Engine.Assets;

/// <summary>
/// A tree of objects with their components and settings, from which any number of copies can be created.
/// </summary>
public sealed class Template : Asset
{
    private readonly List<TemplateNode> _nodes = [];
    private readonly List<TemplateComponent> _components = [];

    internal Template(string path) => Name = path;

    internal TemplateNode Root => _nodes[0];

    /// <summary>Whether the root object has a component of this class.</summary>
    public bool RootHasComponent<T>() where T : Component =>
        Root.Components.Exists(static c => typeof(T).IsAssignableFrom(c.Type));

    /// <summary>
    /// Creates the objects below a parent, or at the scene's top level. All settings are applied before <see
    /// cref="Component.OnCreated"/> is called on any component.
    /// </summary>
    public SceneObject Instantiate(SceneObject? parent = null)
    {
        var instance = Build(parent, 0);
        Wake(instance);
        return instance.Objects[0]!;
    }

    /// <summary>
    /// Same as <see cref="Instantiate(SceneObject)"/>, but also sets the world position and rotation before <see
    /// cref="Component.OnCreated"/> is called on any component.
    /// </summary>
    public SceneObject Instantiate(SceneObject? parent, Vector3 position, Quaternion rotation)
    {
        var instance = Build(parent, 0);
        var root = instance.Objects[0]!;
        root.Transform.Position = position;
        root.Transform.Rotation = rotation;
        Wake(instance);
        return root;
    }

    /// <summary>
    /// Creates the template's objects at the scene's top level. A root without components is left out.
    /// </summary>
    public void InstantiateAsScene() => Wake(Build(null, _nodes[0].IsWrapper ? 1 : 0));

    /// <summary>Adds a node and all nodes below it, parents first.</summary>
    internal void AddNode(TemplateNode node)
    {
        node.Index = _nodes.Count;
        _nodes.Add(node);
        foreach (var component in node.Components)
        {
            component.Index = _components.Count;
            _components.Add(component);
        }
        foreach (var child in node.Children)
            AddNode(child);
    }

    private TemplateInstance Build(SceneObject? parent, int firstNode)
    {
        var instance = new TemplateInstance(new SceneObject?[_nodes.Count], new Component[_components.Count]);
        for (var i = firstNode; i < _nodes.Count; i++)
        {
            var node = _nodes[i];
            var parentObject = node.Parent == null ? parent : instance.Objects[node.Parent.Index];
            var o = instance.Objects[i] = new SceneObject(node.Name, parentObject);
            o.SetInitialState(node.Active, node.Layer ?? o.Layer, node.Tag);
            o.Transform.SetLocal(node.Position, node.Rotation, node.Scale);
            foreach (var component in node.Components)
                o.Attach(instance.Components[component.Index] = (Component)Activator.CreateInstance(component.Type)!);
        }
        for (var i = 0; i < _components.Count; i++)
            _components[i].Apply(instance.Components[i], instance);
        return instance;
    }

    /// <summary>
    /// Starts the new components, those of outer objects first. Skips components that an earlier one has destroyed.
    /// </summary>
    private static void Wake(in TemplateInstance instance)
    {
        foreach (var component in instance.Components)
            if (!component.IsDestroyed)
                component.FinishCreation();
        SceneObject.NotifyChildrenChanged(instance.Objects[0]?.Parent);
    }
}
