/*
 * Turns text such as Door.Open(3) into an ObjectCall in two phases. Resolve finds the node and the
 * component type that offers the method, and reads the argument for its parameter type.
 * CreateValue then picks the matching component of one instance by its index.
 */
namespace Movra.Engine.Templates;

/// <summary>A method call on an object of the same template.</summary>
internal sealed class CallValue(string text, TemplateNode owner, TemplateAttribute source, ValueReader values)
    : DeferredValue(source)
{
    private TemplateComponent? _target;
    private string _method = "";
    private TemplateValue? _argument;

    public override string? Resolve()
    {
        var open = text.IndexOf('(');
        var callee = (open < 0 ? text : text[..open]).Trim();
        // Splits at the last dot, so Door.Open gives the path Door and the method Open. A bare
        // Open gets the path ".", which is looked up from the owner instead of the root.
        var dot = callee.LastIndexOf('.');
        _method = callee[(dot + 1)..];
        var path = dot < 0 ? "." : callee[..dot];
        var reference = new ReferenceValue(typeof(SceneObject), path, owner, Source);
        if (reference.Resolve() is { } missing)
            return missing;
        var target = reference.Node!.Components.Find(c => CallableMethods.Of(c.Type).Has(_method));
        if (target == null)
            return $"{reference.Node.Name} has no callable {_method}";
        if (open >= 0)
        {
            if (CallableMethods.Of(target.Type).ParameterTypeOf(_method) is not { } parameter || !text.EndsWith(')'))
                return $"{text} isn't a valid call of {_method}";
            // This can append to the reader's DeferredValues, for example for a SceneObject
            // parameter, so that list can grow during Resolve.
            _argument = values.Read(parameter, text[(open + 1)..^1].Trim(), owner, Source, out var problem);
            if (_argument == null)
                return problem;
        }
        _target = target;
        return null;
    }

    public override object? CreateValue(in TemplateInstance instance) =>
        _target == null
        ? null : new ObjectCall(instance.Components[_target.Index], _method, _argument?.CreateValue(instance));
}
