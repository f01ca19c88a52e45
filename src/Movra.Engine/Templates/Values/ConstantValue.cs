/*
 * Hands the same object to every instance, without copying it.
 */
namespace Movra.Engine.Templates;

internal sealed class ConstantValue(object? value) : TemplateValue
{
    public override object? CreateValue(in TemplateInstance instance) => value;
}
