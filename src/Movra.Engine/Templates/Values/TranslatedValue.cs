namespace Movra.Engine.Templates;

/// <summary>A text that is looked up by its key when an instance is created, in the current language.</summary>
internal sealed class TranslatedValue(TemplateLibrary library, string key) : TemplateValue
{
    public override object CreateValue(in TemplateInstance instance) => library.TextOf(key);
}
