namespace Movra.Engine.Templates;

/// <summary>
/// A child object that a component's code looks for. These attributes are generated from the code. Children whose names
/// are only known at run time are declared by <see cref="RequiresChildAttribute"/> instead.
/// </summary>
/// <param name="owner">The component's class.</param>
/// <param name="path">The child's name or path.</param>
/// <param name="component">The component class that the child or one of its descendants must have, or null.</param>
/// <param name="isOwn">Whether the code searches below the component's own object. Otherwise the child may be below any
/// object, for example a row.</param>
[AttributeUsage(AttributeTargets.Assembly, AllowMultiple = true)]
public sealed class NeedsChildAttribute(string owner, string path, string? component, bool isOwn) : Attribute
{
    public string Owner => owner;

    public string Path => path;

    public string? Component => component;

    public bool IsOwn => isOwn;
}
