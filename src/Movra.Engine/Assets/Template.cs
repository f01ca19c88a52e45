namespace Movra.Engine.Assets;

/// <summary>A tree of objects with their components and settings, ready to be made any number of times.</summary>
public partial class Template : Asset
{
    /// <summary>Makes the tree under a parent, or at the scene's top level. All settings stand before the first hook runs.</summary>
    public virtual SceneObject Instantiate(SceneObject? parent = null) => new(Name, parent);

    /// <summary>Makes the children of the template's root as the top level of a new scene.</summary>
    public virtual void InstantiateAsScene()
    {
    }
}
