namespace Movra.Engine.Templates;

/// <summary>
/// Declares a child object that a component needs, by its name or path: <c>[RequiresChild("list")]</c>. The packer
/// rejects templates without this child. If a component type is given, the child or one of its descendants must have
/// such a component.
/// </summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class RequiresChildAttribute(string path, Type? component = null) : Attribute
{
    public string Path => path;

    public Type? Component => component;
}
