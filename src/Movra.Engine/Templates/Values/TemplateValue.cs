namespace Movra.Engine.Templates;

/// <summary>
/// The value of a setting. It is read once, and each instance then gets its value from <see cref="CreateValue"/>.
/// </summary>
internal abstract class TemplateValue
{
    public abstract object? CreateValue(in TemplateInstance instance);
}
