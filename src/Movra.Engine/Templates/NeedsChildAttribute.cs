namespace Movra.Engine.Templates;

/// <summary>
/// A child that a component's code looks for, as the compiler found it there. What the code only makes up while it runs
/// stands on the class, as <see cref="RequiresChildAttribute"/>.
/// </summary>
/// <param name="owner">The component's class.</param>
/// <param name="path">A name or path.</param>
/// <param name="component">The class of the component that the child or one below it has to have, if any.</param>
/// <param name="isOwn">Whether it is looked for below the component's own object; else that may be any object below,
/// like a row.</param>
[AttributeUsage(AttributeTargets.Assembly, AllowMultiple = true)]
public sealed class NeedsChildAttribute(string owner, string path, string? component, bool isOwn) : Attribute
{
    public string Owner => owner;

    public string Path => path;

    public string? Component => component;

    public bool IsOwn => isOwn;
}
