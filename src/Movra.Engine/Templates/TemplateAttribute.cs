namespace Movra.Engine.Templates;

/// <summary>An attribute with its parameters filled in, and where it is written.</summary>
internal sealed record TemplateAttribute(string Name, string Value, TemplateScope Scope, string File, int Line);
