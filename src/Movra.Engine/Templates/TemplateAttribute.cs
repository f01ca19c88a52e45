namespace Movra.Engine.Templates;

/// <summary>
/// An attribute of a template element, with its file and line. Parameters in the value have already been replaced.
/// </summary>
internal sealed record TemplateAttribute(string Name, string Value, TemplateScope Scope, string File, int Line);
