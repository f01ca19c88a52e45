namespace Movra.Engine.Templates;

/// <summary>
/// Defines a kind of template element with this class as its main component. <c>[TemplateKind("label")]</c> lets
/// templates write <c>&lt;label text="..."/&gt;</c>, where the attributes are the component's settings.
/// </summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true, Inherited = false)]
public sealed class TemplateKindAttribute(string name, params Type[] furtherComponents) : Attribute
{
    public string Name => name;

    /// <summary>
    /// Further components that the element's object gets. The element's attributes can also be their settings.
    /// </summary>
    public IReadOnlyList<Type> FurtherComponents => furtherComponents;
}
