namespace Movra.Engine.Templates;

/// <summary>
/// The value of a setting. It is read once, and each instance then gets its value from <see cref="Make"/>.
/// </summary>
internal abstract class TemplateValue
{
    public abstract object? Make(in TemplateInstance instance);
}
