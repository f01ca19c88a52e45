namespace Movra.Engine.Templates;

/// <summary>A text by its key, in the language that is set when the instance is made.</summary>
internal sealed class TranslatedValue(TemplateLibrary library, string key) : TemplateValue
{
    public override object Make(in TemplateInstance instance) => library.TextOf(key);
}
