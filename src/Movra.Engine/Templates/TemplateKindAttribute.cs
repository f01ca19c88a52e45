namespace Movra.Engine.Templates;

/// <summary>
/// Defines a kind of template element with this class as its main component. <c>[TemplateKind("label")]</c> lets
/// templates write <c>&lt;label text="..."/&gt;</c>, where the attributes are the component's settings.
/// </summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true, Inherited = false)]
public sealed class TemplateKindAttribute(string name, params Type[] with) : Attribute
{
    public string Name => name;

    /// <summary>
    /// Further components that the element gets. An attribute that isn't a setting of the main component can be one of
    /// theirs.
    /// </summary>
    public IReadOnlyList<Type> FurtherComponents => with;
}
