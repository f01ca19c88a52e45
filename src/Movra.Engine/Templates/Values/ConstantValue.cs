namespace Movra.Engine.Templates;

internal sealed class ConstantValue(object? value) : TemplateValue
{
    public override object? Make(in TemplateInstance instance) => value;
}
