namespace Movra.Engine;

public sealed partial class SceneObject
{
    /// <summary>
    /// Copies the object and its descendants, with their names, transforms and component settings. References between
    /// the copied objects then point to the copies. The components' hooks, such as <see cref="Component.OnCreated"/>,
    /// run only after everything has been copied.
    /// </summary>
    public SceneObject Clone(SceneObject? parent = null)
    {
        var copies = new Dictionary<EngineObject, EngineObject>(ReferenceEqualityComparer.Instance);
        var newComponents = new List<Component>();
        var copy = CopyTree(this, parent, copies);
        foreach (var (from, to) in copies)
        {
            if (from is not Component source)
                continue;
            var target = (Component)to;
            ComponentSettings.Of(source.GetType()).Copy(source, target, copies);
            newComponents.Add(target);
        }
        foreach (var component in newComponents)
            component.FinishCreation();
        NotifyChildrenChanged(parent);
        return copy;
    }

    private static SceneObject CopyTree(SceneObject from, SceneObject? parent,
        Dictionary<EngineObject, EngineObject> copies)
    {
        var copy = new SceneObject(from.Name, parent);
        copy.SetInitialState(from.ActiveSelf, from.Layer, from.Tag);
        copy.Transform.SetLocal(from.Transform.LocalPosition, from.Transform.LocalRotation, from.Transform.LocalScale);
        copies.Add(from, copy);
        foreach (var component in from._components)
        {
            var componentCopy = (Component)Activator.CreateInstance(component.GetType())!;
            copy.Attach(componentCopy);
            copies.Add(component, componentCopy);
        }
        foreach (var child in from._children)
            if (!child.IsBeingDestroyed)
                CopyTree(child, copy, copies);
        return copy;
    }
}
