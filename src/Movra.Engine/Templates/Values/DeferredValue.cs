namespace Movra.Engine.Templates;

/// <summary>A value that depends on the whole tree.</summary>
internal abstract class DeferredValue(TemplateAttribute source) : TemplateValue
{
    public TemplateAttribute Source => source;

    /// <summary>Finds what the value needs, once the whole tree has been read; tells what is wrong otherwise.</summary>
    public abstract string? Resolve();
}
