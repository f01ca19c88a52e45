namespace Movra.Engine.Templates;

/// <summary>
/// Names further templates in which a component's code looks for children. The component creates objects from these
/// templates at run time, or uses the objects of another screen.
/// </summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class UsesTemplateAttribute(params string[] templates) : Attribute
{
    public IReadOnlyList<string> Templates => templates;
}
