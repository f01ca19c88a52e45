namespace Movra.Engine.Templates;

/// <summary>An attribute with its parameters replaced by their values, and its position in the source.</summary>
internal sealed record TemplateAttribute(string Name, string Value, TemplateScope Scope, string File, int Line);
