namespace Movra.Engine.Templates;

/// <summary>
/// A child that a component can't do without, by name or path below its object: <c>[RequiresChild("list")]</c>. Packing
/// refuses templates that lack it. With a component type, the child or one below it has to have that.
/// </summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class RequiresChildAttribute(string path, Type? component = null) : Attribute
{
    public string Path => path;

    public Type? Component => component;
}
