namespace Movra.Engine.Templates;

/// <summary>The value of a setting, read once and made for each instance.</summary>
internal abstract class TemplateValue
{
    public abstract object? Make(in TemplateInstance instance);
}
