namespace Movra.Engine.Templates;

/// <summary>
/// Makes a component the main one of a template element: <c>[TemplateKind("label")]</c> lets templates write
/// <c>&lt;label text="..."/&gt;</c>, whose attributes are this component's settings.
/// </summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true, Inherited = false)]
public sealed class TemplateKindAttribute(string name, params Type[] with) : Attribute
{
    public string Name => name;

    /// <summary>
    /// Components that the element gets besides; their settings are attributes too, after the main one's.
    /// </summary>
    public IReadOnlyList<Type> With => with;
}
