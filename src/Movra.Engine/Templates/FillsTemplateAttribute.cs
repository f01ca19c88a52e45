namespace Movra.Engine.Templates;

/// <summary>
/// Templates whose children a component's code looks for although they aren't part of its own: it makes them while it
/// runs, or another screen lends them.
/// </summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class FillsTemplateAttribute(params string[] templates) : Attribute
{
    public IReadOnlyList<string> Templates => templates;
}
