namespace Movra.Engine.Templates;

/// <summary>
/// The value of a setting, as read from a template. <see cref="CreateValue"/> returns the value for one instance of the
/// template.
/// </summary>
internal abstract class TemplateValue
{
    public abstract object? CreateValue(in TemplateInstance instance);
}
