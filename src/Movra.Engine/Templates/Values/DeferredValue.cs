namespace Movra.Engine.Templates;

/// <summary>A value that can only be determined once the whole template has been read.</summary>
internal abstract class DeferredValue(TemplateAttribute source) : TemplateValue
{
    public TemplateAttribute Source => source;

    /// <summary>
    /// Finds the objects that the value refers to. Called when the whole template has been read. Returns what is wrong,
    /// or null.
    /// </summary>
    public abstract string? Resolve();
}
